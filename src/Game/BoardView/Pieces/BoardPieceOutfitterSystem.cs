namespace Pawnhollow;

/// <summary>Applies the selected outfit to all of the player's pieces. Its name is saved with the profile's progress.</summary>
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

    /// <summary>Saves the default outfit for new profiles. An unknown name is kept: a newer version of the game may know it.</summary>
    protected override void OnStarted()
    {
        if (string.IsNullOrEmpty(progress.Status.CurrentOutfit)) progress.Change(status => status.CurrentOutfit = Outfit.Name);
    }

    /// <summary>Returns the saved outfit, or the default one if this version does not know it.</summary>
    private Outfit LoadOutfit()
    {
        var name = progress.Status.CurrentOutfit;
        return itemDatabase?.Items.OfType<Outfit>().FirstOrDefault(known => known.Name == name) ?? defaultOutfit;
    }
}
