-- Runs when an update has delivered new scripts. Until "main" runs again the globals are still those of the old scripts,
-- which get the chance to destroy what they created.
if BeforeReload then BeforeReload() end
require "main"
