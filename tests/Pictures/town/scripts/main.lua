-- A walk through a 2D town: ./play --picture town
town = require "town"

function start() started = true end
update = town.update
