-- Run when an update has brought new scripts. The game starts over with them as soon as the client calls "ReConnectSuccess".
require "main"
