namespace Pawnhollow;

/// <summary>Knows what the child's pieces wear, and dresses all of them. The record of the child's progress keeps its name.</summary>
public sealed class BoardPieceOutfitterSystem(Outfit defaultOutfit) : Component
{
    private readonly List<BoardPieceOutfitter> outfitters = [];

    [Inject] private readonly ProfileStatusManager progress = null!;
    [Inject(Optional = true)] private readonly ItemDataBase? itemDatabase = null;

    private Outfit? outfit;

    public Outfit Outfit => outfit ??= LoadOutfit();

    public void SetOutfit(Outfit next)
    {
        outfit = next;
        progress.Change(status => status.CurrentOutfit = next.Name);
        foreach (var outfitter in outfitters.ToArray()) outfitter.Refresh();
    }

    public void Register(BoardPieceOutfitter outfitter) => outfitters.Add(outfitter);

    public void Unregister(BoardPieceOutfitter outfitter) => outfitters.Remove(outfitter);

    /// <summary>From its first game on, a child wears something by name. One that this version doesn't know stays: a newer one does.</summary>
    protected override void OnStarted()
    {
        if (string.IsNullOrEmpty(progress.Status.CurrentOutfit)) progress.Change(status => status.CurrentOutfit = Outfit.Name);
    }

    /// <summary>One that this version of the game doesn't know is the first one again, until the child chooses.</summary>
    private Outfit LoadOutfit()
    {
        var name = progress.Status.CurrentOutfit;
        return itemDatabase?.Items.OfType<Outfit>().FirstOrDefault(known => known.Name == name) ?? defaultOutfit;
    }
}
