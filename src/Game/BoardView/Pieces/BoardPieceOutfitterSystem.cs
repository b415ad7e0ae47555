namespace Pawnhollow;

/// <summary>Knows what the child's pieces wear, and dresses all of them.</summary>
[Stored("BoardPieceOutfitterSystem")]
public sealed class BoardPieceOutfitterSystem : Component, ISaveCallbackReceiver
{
    private readonly Outfit defaultOutfit;
    private readonly List<BoardPieceOutfitter> outfitters = [];

    [Inject(Optional = true)] private readonly ItemDataBase? itemDatabase = null;

    [Stored("currentOutfit")] private string currentOutfit;

    public BoardPieceOutfitterSystem(Outfit defaultOutfit)
    {
        Outfit = this.defaultOutfit = defaultOutfit;
        currentOutfit = defaultOutfit.Name;
    }

    public Outfit Outfit { get; private set; }

    public void SetOutfit(Outfit outfit)
    {
        Outfit = outfit;
        currentOutfit = outfit.Name;
        foreach (var outfitter in outfitters.ToArray()) outfitter.Refresh();
    }

    public void Register(BoardPieceOutfitter outfitter) => outfitters.Add(outfitter);

    public void Unregister(BoardPieceOutfitter outfitter) => outfitters.Remove(outfitter);

    public void OnBeforeSave()
    {
    }

    /// <summary>An outfit that the game no longer has is the first one again.</summary>
    public void OnAfterLoad() => SetOutfit(
        itemDatabase?.Items.OfType<Outfit>().FirstOrDefault(outfit => outfit.Name == currentOutfit) ?? defaultOutfit);
}
