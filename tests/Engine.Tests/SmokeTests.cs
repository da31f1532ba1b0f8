/*
 * Passes whenever the test project builds and its runner finds tests.
 */
namespace Engine.Tests;
public class SmokeTests { [Fact] public void It_runs() => Assert.True(true); }
