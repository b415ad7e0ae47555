using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The animation of each type of item that the player finds: the item appears, then flies to its place in the HUD.</summary>
internal static class PickupAnimators
{
    /// <summary>Distance by which a found item jumps up, in units. If it were lower, it would look like a hat on the piece.</summary>
    private static readonly Vector2 AboveHeads = new(0, 1.5f);

    private static readonly AudioEvent[] CoinTune = [.. Enumerable.Range(1, 8).Select(number => Sound($"coin-{number}"))];

    /// <param name="content">Contains the item types.</param>
    /// <param name="coins">The target of coins.</param>
    /// <param name="crowns">The target of crowns.</param>
    /// <param name="bag">The target of everything else.</param>
    /// <param name="newCard">Shows a new card before it flies to the bag.</param>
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
            SeriesSounds = CoinTune,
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
            // No sound when the crown appears: the victory melody plays at that moment.
            AudioTakeOff = Sound("fly"),
            AudioArrived = Sound("crown-seat"),
            Explosion = () => Sparks("effects/star", 16),
        },
        new BoardPieceItemChessAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Pieces),
            InventoryButton = bag,
            AppearTime = 0.5,
            AppearScaleFactor = 1.4f,
            WaitTime = 0.6,
            AudioFound = Sound("friend") with { AttenuateContext = true, AttenuateContextFactor = 0.4f, AttenuateContextDuration = 0.3 },
            AudioTakeOff = Sound("fly"),
            AudioArrived = Sound("seat"),
            Explosion = () => Sparks("effects/confetti-coral", 16),
            Trail = () => new Particles("effects/star")
            {
                Rate = 50,
                Area = new(0.5f, 0.5f),
                Life = (0.5f, 1),
                Size = (0.7f, 1.1f),
                Spin = (-180, 180),
                EndScale = 0.3f,
                StaysInWorld = true,
                Layer = "UI",
            },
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
            AudioTakeOff = Sound("fly"),
            AudioArrived = Sound("bag"),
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
            AudioTakeOff = Sound("fly"),
            AudioArrived = Sound("bag"),
            Explosion = () => Sparks("effects/confetti-gold", 16),
        },
        new BoardPieceItemCardAnimator
        {
            ItemType = content.Get<ItemType>(ItemDefinitions.Cards),
            NewCardView = newCard,
            InventoryButton = bag,
            AppearTime = 0.3,
            AudioFound = Sound("card"),
            AudioTakeOff = Sound("fly"),
            AudioArrived = Sound("bag"),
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

    private static AudioEvent Sound(string name) => new("effects/" + name);
}
