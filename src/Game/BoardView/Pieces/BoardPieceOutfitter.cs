namespace Pawnhollow;

/// <summary>Puts on the pieces of its object, and of those below it, what the child chose to wear.</summary>
public sealed class BoardPieceOutfitter : Component
{
    [Inject(Optional = true)] private readonly BoardPieceOutfitterSystem? outfits = null;

    /// <summary>Wears what the other side wears.</summary>
    public bool UseEnemySkin { get; init; }

    /// <summary>Dresses the piece again, after it became another one.</summary>
    public void Refresh()
    {
        if (outfits?.Outfit is not { } outfit) return;
        // A piece may have something else on its head.
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true).Where(one => one.Drawing.StartsWith("pieces/", StringComparison.Ordinal)))
            puppet.Outfit = UseEnemySkin ? outfit.EnemySkin : outfit.Skin;
    }

    protected override void OnCreated()
    {
        outfits?.Register(this);
        Refresh();
    }

    protected override void OnDestroyed() => outfits?.Unregister(this);
}
