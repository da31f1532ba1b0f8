-- Background music and sound effects.
local manager = soundManager.GetInstance()

local sounds = {}

function sounds.play_music() manager:PlayBGMusic("evening", true, -1) end -- -1 keeps the current volume

function sounds.volume(music, sound)
  manager:SetBGMusicVolume(music)
  manager:SetSoundVolume(sound)
end

-- Plays on any free channel.
function sounds.play(name, pitch) manager:PlaySound(name, false, -1, -1, pitch or 1) end

-- The pitches of a pentatonic scale, which sound well in any order.
local notes = { 1, 1.122, 1.26, 1.498, 1.682 }
function sounds.chime(note) sounds.play("chime", notes[note or math.random(#notes)]) end
function sounds.cheer() sounds.play "found" end

return sounds
