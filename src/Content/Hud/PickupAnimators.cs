using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>How each kind of thing that the child finds shows itself and then flies to its place on the screen.</summary>
internal static class PickupAnimators
{
    /// <summary>So far up jumps what is found, in units: no piece wears it as a hat.</summary>
    private static readonly Vector2 AboveHeads = new(0, 1.5f);

    private static readonly AudioEvent[] CoinTune = [.. Enumerable.Range(1, 8).Select(number => Sound($"coin-{number}"))];

    /// <param name="content">All that ships.</param>
    /// <param name="coins">Where coins fly to.</param>
    /// <param name="crowns">Where crowns fly to.</param>
    /// <param name="bag">Where everything else flies to.</param>
    /// <param name="newCard">Shows a card before it goes into the bag.</param>
    public static IEnumerable<Component> Make(
        Catalogue content, InventoryItemCounterView coins, InventoryItemCounterView crowns, InventoryToggler bag, NewCardView newCard) =>
    [
        new BoardPieceItemCounterAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Coins),
            Counter = coins,
            AppearOffset = AboveHeads,
            AppearScaleFactor = 1.2f,
            AppearEase = Ease.ExpoOut,
            AudioInARow = CoinTune,
            Explosion = () => Sparks("effects/spark", 8),
        },
        new BoardPieceItemCounterAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Crowns),
            Counter = crowns,
            AppearOffset = AboveHeads,
            AppearTime = 0.5,
            AppearScaleFactor = 1.3f,
            WaitTime = 0.5,
            // It is found with a victory, whose melody is heard just then.
            AudioGo = Sound("fly"),
            AudioThere = Sound("crown-seat"),
            Explosion = () => Sparks("effects/star", 16),
        },
        new BoardPieceItemChessAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Pieces),
            InventoryButton = bag,
            AppearTime = 0.5,
            AppearScaleFactor = 1.4f,
            WaitTime = 0.6,
            AudioFound = Alone("friend"),
            AudioGo = Sound("fly"),
            AudioThere = Sound("seat"),
            Explosion = () => Sparks("effects/confetti-coral", 16),
        },
        new BoardPieceItemCollectableAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Collectables),
            InventoryButton = bag,
            AppearOffset = AboveHeads + new Vector2(0, 0.3f),
            AppearTime = 0.4,
            AppearScaleFactor = 1.6f,
            WaitTime = 0.4,
            AudioFound = Sound("find"),
            AudioKey = Sound("key"),
            AudioGo = Sound("fly"),
            AudioThere = Sound("bag"),
            Explosion = () => Sparks("effects/petal", 10),
        },
        new BoardPieceItemOutfitAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Outfits),
            InventoryButton = bag,
            AppearTime = 0.4,
            AppearScaleFactor = 2,
            WaitTime = 0.4,
            AudioFound = Sound("outfit"),
            AudioGo = Sound("fly"),
            AudioThere = Sound("bag"),
            Explosion = () => Sparks("effects/confetti-gold", 16),
        },
        new BoardPieceItemCardAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Cards),
            NewCardView = newCard,
            InventoryButton = bag,
            AppearTime = 0.3,
            AudioFound = Sound("card"),
            AudioGo = Sound("fly"),
            AudioThere = Sound("bag"),
        },
    ];

    private static GameObject Sparks(string picture, int count) => new("Sparks", new Particles(picture)
    {
        Burst = count,
        Speed = (1, 3),
        Life = (0.4f, 0.7f),
        Acceleration = new(0, -3),
        Spin = (-180, 180),
        EndScale = 0.3f,
        Layer = "UI",
    });

    /// <summary>The music makes room for it.</summary>
    private static AudioEvent Alone(string name) =>
        Sound(name) with { AttenuateContext = true, AttenuateContextFactor = 0.4f, AttenuateContextDuration = 0.3 };

    private static AudioEvent Sound(string name) => new("effects/" + name);
}
