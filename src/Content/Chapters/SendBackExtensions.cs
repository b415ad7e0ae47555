using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Sends back a piece that was seen where it should not be.</summary>
public static class SendBackExtensions
{
    private const double StartledTime = 0.9;

    /// <summary>Shows that the piece is startled by its observer, then lets it walk back to where it came from.</summary>
    public static async Task SendBack(this BoardPiece caught, Cell from, Vector2 by)
    {
        caught.Animator?.LookAt(by);
        caught.Mood = Mood.Check;
        var bubble = new GameObject("Bubble", new ChessPieceBubble { Icon = "interface/kit#place-crown", Title = "!" })
        {
            Position = caught.GameObject.WorldPosition + new Vector2(0.25f, 0.75f),
        };
        caught.GameObject.Scene.Add(bubble);
        await Seconds(StartledTime);
        bubble.Destroy();
        caught.Mood = Mood.Calm;
        await caught.Walk(from);
    }
}
