namespace EbonEngine;

public sealed partial class Engine
{
    /// <summary>Runs one frame, from reading the window's events to presenting.</summary>
    public void Step()
    {
        Input.BeginFrame(Clock.RealNow);
        Window.ReadEvents(Input);
        LogListeners.DeliverPending();
        Application.RaiseEvents(Window, covered: FullScreenVideo is not null);
        Clock.BeginFrame(Application.Paused);
        if (Application.Paused)
        {
            FullScreenVideo?.Step();
            return;
        }
        Input.ReleaseMissed();
        SceneLoader.Update();

        while (Clock.TakeFixedStep())
            Scripts.Run(Calls.FixedStep);
        Triggers.Test();

        Scripts.RunStarts();
        Scripts.Run(Calls.Update);
        Routines.Step(Clock.Frame);
        ClipPlayers.Step();

        Scripts.RunStarts();
        Scripts.Run(Calls.LateUpdate);
        DestroyPending();
        ClipPlayers.TakeFirstPoses();
        Sounds.Update(Clock.Delta);

        if (Window.Visible)
        {
            Cameras.Draw(Device);
            Overlay.Draw(Scripts);
        }
        Routines.StepEndOfFrame(Clock.Frame);
        DestroyPending();
        ScreenCapture.Save(ScreenshotFiles);
        Device.Present(Window);
    }

    /// <summary>Steps frames at the target rate until the window closes or the application quits.</summary>
    public void Run()
    {
        while (!Window.Closed)
        {
            Step();
            if (Application.Paused && FullScreenVideo is null) Thread.Sleep(50); else Clock.WaitForNextFrame();
        }
    }

    /// <summary>Hierarchies are destroyed as they are now: a child that was reparented since the Destroy call survives.</summary>
    void DestroyPending()
    {
        for (int i = 0; i < PendingDestroy.Count; i++)
            EngineObject.DestroyNow(PendingDestroy[i]);
        PendingDestroy.Clear();
    }
}
