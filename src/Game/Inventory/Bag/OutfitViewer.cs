using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows the king in the selected outfit, which all pieces of the player wear from then on.</summary>
public sealed class OutfitViewer(ItemType itemType, ChessPiece king) : PieceViewer(itemType)
{
    [Inject] private readonly BoardPieceOutfitterSystem outfitterSystem = null!;

    /// <summary>Time for which the king is happy about a new outfit, in seconds.</summary>
    public double HappyDuration { get; init; } = 1;

    protected override void OnCreated()
    {
        Stand(king);
        Item = outfitterSystem.Outfit;
    }

    protected override void Show(Item? item)
    {
        if (item is not Outfit outfit) return;
        // Cancel the animation of an outfit that was selected before.
        StopRoutines();
        if (outfit == outfitterSystem.Outfit) return;
        if (!IsActive || Piece is not { } piece) outfitterSystem.SetOutfit(outfit);
        else _ = Run(() => PutOn(outfit, piece));
    }

    /// <summary>Plays the animation that changes the outfit. Sets the outfit even if it is cancelled.</summary>
    private async Task PutOn(Outfit outfit, GameObject piece)
    {
        var size = piece.Scale.X;
        try
        {
            await RealTween(0.1, Ease.QuadOut, t => piece.Scale = new Vector2(size, size * (1 - 0.5f * t)));
            outfitterSystem.SetOutfit(outfit);
            await RealTween(0.25, Ease.BackOut, t => piece.Scale = new Vector2(size, size * (0.5f + 0.5f * t)));
            piece.Get<MenuChessPieceView>().Cheer();
            await RealSeconds(HappyDuration);
        }
        finally
        {
            if (outfitterSystem.Outfit != outfit) outfitterSystem.SetOutfit(outfit);
            if (piece.IsAlive)
            {
                piece.Scale = new Vector2(size);
                piece.Get<ChessPieceAnimator>().Mood = Mood.Calm;
            }
        }
    }
}
