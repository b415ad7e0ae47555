using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The hand that helps a child who does not know what to do, over boards and controls but below the menu.</summary>
public static class Helper
{
    private const int OverControls = 15;

    /// <summary>Beside its drawing.</summary>
    private const float Size = 0.8f;

    public static Thing Make()
    {
        var hand = new TutoHand { HandIdle = "markers/hand", HandFingerUp = "markers/hand-up", HandFingerDown = "markers/hand-down" };
        var canvas = new Canvas("Hand", OverControls)
        {
            new Thing("Hand", new Sprite("markers/hand"), hand) { Scale = new Vector2(Size * Units.PixelsPerUnit) },
        };
        var next = new WhatNext();
        return new Thing("Helper", next, new HelpingHand(hand, next)) { canvas.Thing };
    }
}
