using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Deep water beside the land: a piece that can't hop over it puts one toe in, and pulls it back.</summary>
public sealed class ColdWater : Component, IBarrier
{
    private const float Reach = 0.3f;

    [Inject] private readonly PlayerPieceSystem players = null!;

    private bool isTried;

    public bool IsClosed => true;

    public void Refuse()
    {
        if (!isTried && players.Player.IfAlive() is { } player) _ = Run(() => Try(player.BoardPiece));
    }

    private async Task Try(BoardPiece piece)
    {
        // Only its body leans out. Where it stands is the business of the rules.
        if (piece.Animator?.GameObject is not { } body) return;
        isTried = true;
        var way = Vector2.Normalize(GameObject.WorldPosition - piece.GameObject.WorldPosition) * Reach;
        var place = body.Position;
        try
        {
            await Tween(0.18, Ease.QuadOut, t => Lean(t));
            GameObject.Scene.Splash(piece.GameObject.WorldPosition + 2 * way, 4, 0.25f);
            await Tween(0.22, Ease.BackOut, t => Lean(1 - t));
        }
        finally
        {
            if (body.IsAlive) body.Position = place;
            isTried = false;
        }

        void Lean(float share)
        {
            if (body.IsAlive) body.Position = place + way * share;
        }
    }
}
