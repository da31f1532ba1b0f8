-- The tune and the notes.
local manager = soundManager.GetInstance()

local sounds = {}

function sounds.play_music() manager:PlayBGMusic("evening", true, -1) end -- at the volume that was set

function sounds.volume(music, sound)
  manager:SetBGMusicVolume(music)
  manager:SetSoundVolume(sound)
end

-- On any channel that is free.
function sounds.play(name, pitch) manager:PlaySound(name, false, -1, -1, pitch or 1) end

-- One of five notes that go with each other, whatever their order.
local notes = { 1, 1.122, 1.26, 1.498, 1.682 }
function sounds.chime(note) sounds.play("chime", notes[note or math.random(#notes)]) end
function sounds.cheer() sounds.play "found" end

return sounds
