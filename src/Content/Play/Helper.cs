using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The hand that helps a child who does not know what to do, over boards and controls but below the menu.</summary>
public static class Helper
{
    private const int OverControls = 15;

    /// <summary>Beside its drawing.</summary>
    private const float Size = 0.8f;

    /// <summary>On boards it shows the way.</summary>
    public static Thing Make()
    {
        var next = new WhatNext();
        return Make(next.Find, next);
    }

    /// <summary>On a screen with one thing to do.</summary>
    public static Thing Make(Element target) => Make(() => target.WorldPosition);

    private static Thing Make(Func<Vector2?> find, params Component[] components)
    {
        var hand = new TutoHand { HandIdle = "markers/hand", HandFingerUp = "markers/hand-up", HandFingerDown = "markers/hand-down" };
        var canvas = new Canvas("Hand", OverControls)
        {
            new Thing("Hand", new Sprite("markers/hand"), hand) { Scale = new Vector2(Size * Units.PixelsPerUnit) },
        };
        return new Thing("Helper", [.. components, new HelpingHand(hand, find)]) { canvas.Thing };
    }
}
