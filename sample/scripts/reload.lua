-- Runs when an update has brought new scripts. Until "main" runs again the globals are the old scripts', which alone know
-- what they have built.
if BeforeReload then BeforeReload() end
require "main"
