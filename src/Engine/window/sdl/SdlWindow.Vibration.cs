/*
 * Rumbles a haptic device that the first Vibrate opens and keeps until Dispose closes it; without
 * one, calls do nothing.
 */
using SDL;
using static SDL.SDL3;

namespace EbonEngine;

public sealed unsafe partial class SdlWindow
{
    SDL_Haptic* motor;
    bool soughtMotor;

    /// <summary>Uses the first haptic device: a phone's motor or a controller.</summary>
    public override void Vibrate()
    {
        const uint Milliseconds = 200;
        if (!soughtMotor) SeekMotor();
        if (motor is not null) SDL_PlayHapticRumble(motor, 1, Milliseconds);
    }

    void SeekMotor()
    {
        // Set before anything can fail, so a search without success is not repeated at each
        // vibration.
        soughtMotor = true;
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_HAPTIC)) return;
        using var motors = SDL_GetHaptics();
        if (motors is not { Count: > 0 }) return;
        motor = SDL_OpenHaptic(motors[0]);
        if (motor is not null) SDL_InitHapticRumble(motor);
    }
}
