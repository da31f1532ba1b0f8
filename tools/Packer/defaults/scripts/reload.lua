-- Runs when an update has brought new scripts. The game restarts with them when the client calls "ReConnectSuccess".
require "main"
