namespace Pawnhollow;

/// <summary>Dresses the piece puppets of its object and all children in the outfit that the player has chosen.</summary>
public sealed class BoardPieceOutfitter : Component
{
    [Inject(Optional = true)] private readonly BoardPieceOutfitterSystem? outfits = null;

    /// <summary>Uses the opponent's variant of the outfit.</summary>
    public bool UseEnemySkin { get; init; }

    /// <summary>Uses the outfit's variant for pawns that move up the board. Other pieces look the same.</summary>
    public bool PieceIsUp { get; init; }

    /// <summary>Applies the selected outfit again, after the player has changed it or the piece has changed its type.</summary>
    public void Refresh()
    {
        if (outfits?.Outfit is not { } outfit) return;
        // Skip other puppets, such as an object on the head of a piece.
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true).Where(one => one.Drawing.StartsWith("pieces/", StringComparison.Ordinal)))
            puppet.Outfit = SkinOf(puppet, outfit);
    }

    protected override void OnCreated()
    {
        outfits?.Register(this);
        Refresh();
    }

    protected override void OnDestroyed() => outfits?.Unregister(this);

    private string? SkinOf(Puppet puppet, Outfit outfit)
    {
        var (skin, pawnUpSkin) = UseEnemySkin ? (outfit.EnemySkin, outfit.EnemyPawnUpSkin) : (outfit.Skin, outfit.PawnUpSkin);
        return PieceIsUp && puppet.Drawing == "pieces/pawn" ? pawnUpSkin ?? skin : skin;
    }
}
