-- Run when the scripts have been loaded anew: whatever must not keep its old state starts over here.
package.loaded["game"] = nil
