using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Deep water beside the land. A piece that can't hop over it dips one toe in, and pulls it back.</summary>
public sealed class ColdWater : Component, IBarrier
{
    private const float Reach = 0.3f;

    [Inject] private readonly PlayerPieceSystem players = null!;

    private bool isDipping;

    public bool IsClosed => true;

    public void Refuse()
    {
        // Let only one object move the body. A second one would take the leaning position for the position at rest.
        if (GameObject.Scene.All<ColdWater>().Any(water => water.isDipping)) return;
        if (players.Player is { } player) _ = Run(() => DipToe(player.BoardPiece));
    }

    private async Task DipToe(BoardPiece piece)
    {
        // Only the body leans out. The position of the piece belongs to the rules.
        if (piece.Animator?.GameObject is not { } body) return;
        isDipping = true;
        var offset = Vector2.Normalize(GameObject.WorldPosition - piece.GameObject.WorldPosition) * Reach;
        var place = body.Position;
        try
        {
            await Tween(0.18, Ease.QuadOut, t => Lean(t));
            GameObject.Scene.Splash(piece.GameObject.WorldPosition + 2 * offset, 4, 0.25f);
            await Tween(0.22, Ease.BackOut, t => Lean(1 - t));
        }
        finally
        {
            if (body.IsAlive) body.Position = place;
            isDipping = false;
        }

        void Lean(float share)
        {
            if (body.IsAlive) body.Position = place + offset * share;
        }
    }
}
