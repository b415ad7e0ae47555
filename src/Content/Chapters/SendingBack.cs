using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>What happens to whoever is seen where it should not be.</summary>
public static class SendingBack
{
    private const double TimeToUnderstand = 0.9;

    /// <summary>The piece is startled by somebody, understands, and walks back to where it came from.</summary>
    public static async Task SendBack(this BoardPiece caught, Cell from, Vector2 by)
    {
        caught.Animator?.LookAt(by);
        caught.Mood = Mood.Check;
        var bubble = new Thing("Bubble", new ChessPieceBubble { Icon = "interface/kit#place-crown", Title = "!" })
        {
            Position = caught.Thing.WorldPosition + new Vector2(0.25f, 0.75f),
        };
        caught.Thing.Scene.Add(bubble);
        await Seconds(TimeToUnderstand);
        bubble.Destroy();
        caught.Mood = Mood.Calm;
        await caught.Walk(from);
    }
}
