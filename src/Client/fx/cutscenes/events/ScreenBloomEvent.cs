/*
 * Sends one and the same event for opening and closing, to an actor with a Camera and an
 * ImageEffectDelegate.
 */
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Opens, changes or closes the bloom.</summary>
sealed partial class ScreenBloomEvent : ImageEffectEvent
{
    public const string Effect = "ScreenBloom";

    [Stored] public bool isOpen = true;
    [Stored] public int resolution, blurType;
    [Stored] public float threshold = 0.25f, intensity = 0.75f, blurSize = 1;
    [Stored] public int iterations = 1;

    /// <summary>
    /// isOpen goes first; the other six values follow even when it is false.
    /// </summary>
    public override void Trigger(GameObject actor) => Send(actor, Effect, [isOpen, resolution, blurType, threshold, intensity, blurSize, iterations]);
}
