-- The models of a test stay when an update restarts the scripts.
require "main"
