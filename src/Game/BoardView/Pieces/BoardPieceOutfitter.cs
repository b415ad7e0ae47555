namespace Pawnhollow;

/// <summary>Puts on the puppets of its object, and of those below it, what the child chose to wear.</summary>
public sealed class BoardPieceOutfitter : Component
{
    [Inject(Optional = true)] private readonly BoardPieceOutfitterSystem? outfits = null;

    /// <summary>Wears what the other side wears.</summary>
    public bool UseEnemySkin { get; init; }

    /// <summary>Dresses the piece again, after it became another one.</summary>
    public void Refresh()
    {
        if (outfits?.Outfit is not { } outfit) return;
        foreach (var puppet in Thing.AllBelow<Puppet>(asleepToo: true)) puppet.Outfit = UseEnemySkin ? outfit.EnemySkin : outfit.Skin;
    }

    protected override void Created()
    {
        outfits?.Register(this);
        Refresh();
    }

    protected override void Destroyed() => outfits?.Unregister(this);
}
