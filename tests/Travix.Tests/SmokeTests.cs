/*
 * Passes whenever the test project builds and the runner finds its tests.
 */
namespace Travix.Tests;
public class SmokeTests { [Fact] public void It_runs() => Assert.True(true); }
