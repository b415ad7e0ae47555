using System.Numerics;
using Pawnhollow.Core;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>All items, and the inventory of a new profile. Saves, maps and texts refer to them by name.</summary>
public static class ItemDefinitions
{
    public const string Coins = "CoinItemType";
    public const string Crowns = "CrownItemType";
    public const string Pieces = "ChessPieceItemType";
    public const string Cards = "CardItemType";
    public const string Outfits = "OutfitItemType";
    public const string Collectables = "CollectableItemType";

    /// <summary>In the order in which the player finds them.</summary>
    private static readonly string[] CollectableNames = ["heart", "clover", "acorn", "feather", "mitten", "lantern", "key", "bell"];

    /// <summary>Collectables that are on no map yet. The bag does not show them as missing, because nobody could find them.</summary>
    private static readonly string[] UnplacedCollectableNames = ["pinecone", "spinning-top", "spiral-shell", "starfish"];

    /// <summary>The letters of the pieces, in the order in which the player meets them.</summary>
    private const string UnlockSequence = "krnpbq";

    public static void AddTo(Catalogue content)
    {
        var coins = Add(new ItemType(Coins) { Multiplicity = 999 });
        var crowns = Add(new ItemType(Crowns) { Multiplicity = 99 });
        var pieces = Add(new ItemType(Pieces) { Multiplicity = 10, Icon = "pieces/rook" });
        var collectables = Add(new ItemType(Collectables) { Multiplicity = 99, Icon = "items/starfish" });

        var cards = Add(new ItemType(Cards) { Multiplicity = 1, Stackable = false, Icon = "items/card-rook" });
        var outfits = Add(new ItemType(Outfits) { Multiplicity = 1, Stackable = false, Icon = "items/outfit-royal" });
        ChessPiece[] army = [.. ChessPieces.Kinds.Select(kind => new ChessPiece(kind.Value, pieces)
        {
            Id = kind.Key,
            Body = $"pieces/{kind.Value}",
            RendererTemplate = $"pieces/{kind.Value}",
            UnlockOrder = UnlockSequence.IndexOf(kind.Key, StringComparison.Ordinal),
        })];
        var moveCards = new CardCategory("ways") { Colour = new SKColor(0x33, 0x70, 0x5f) };

        Item[] items =
        [
            AddPlaceable(content, new Item("coin", coins) { Body = "items/coin#coin-all" }),
            AddPlaceable(content, new Item("crown", crowns) { Body = "items/crown#crown-all" }),
            AddPlaceable(content, new Item("rabbit-picture", collectables)
            {
                Body = "items/rabbit-picture",
                Size = 0.42f,
                Foot = new SKPoint(152, 250),
            }),
            .. CollectableNames.Concat(UnplacedCollectableNames).Select(name => AddPlaceable(content, new Item(name, collectables)
            {
                Body = $"items/{name}",
                UnlockOrder = Array.IndexOf(CollectableNames, name),
                // A child needs no second one. Others, such as keys, can be bought again after the player has paid with them.
                IsSoldOnce = name == "mitten",
            })),
            .. army,
            .. army.Select(piece => AddPlaceable(content, new Card($"card-{piece.Name}", cards)
            {
                Body = $"items/card-{piece.Name}",
                Size = 0.42f,
                Foot = new SKPoint(62, 164),
                Category = moveCards,
                Piece = piece,
                AudioClip = new AudioEvent("effects/hum-" + piece.Name),
                UnlockOrder = piece.UnlockOrder,
            })),
            .. new[] { "royal", "gardener", "pirate", "stargazer", "bee", "winter", "ghost" }.Select(name => AddPlaceable(content,
                new Outfit($"outfit-{name}", outfits)
            {
                Body = $"items/outfit-{name}",
                Size = 0.4f,
                Foot = new SKPoint(100, 240),
                Skin = name == "royal" ? null : name,
                // If the player's pieces are pirates, the opponents are pirates too.
                EnemySkin = name == "pirate" ? name : null,
            })),
        ];
        items = [.. items, .. MatchDefinitions.AddTo(content, [.. items.OfType<Outfit>()])];
        foreach (var item in items) content.Add(item.Name, item);
        content.Add("Items", new ItemDataBase(items, content.All<ItemType>()));
        content.Add("Beginning", () => Beginning(content));

        ItemType Add(ItemType type)
        {
            content.Add(type.Name, type);
            return type;
        }
    }

    /// <summary>Makes an item that can lie on a board. A map places it by the name of its picture.</summary>
    private static Item AddPlaceable(Catalogue content, Item item)
    {
        item.ItemTemplate = () => MakeBoardItem(item);
        content.Add<ObjectTemplate>($"items/{item.Name}", placementContext =>
        {
            var gameObject = MakeBoardItem(item, placementContext.Definition.Settings.Float("aside"));
            gameObject.Add(new Saver(placementContext.StoredName) { SaveActiveSelf = true });
            return gameObject;
        });
        return item;
    }

    /// <summary>Creates the inventory of a new profile: the king, his outfit and the card that explains him.</summary>
    private static Inventory Beginning(Catalogue content)
    {
        var inventory = new Inventory("Beginning",
            new InventoryLayer("Coins", content.Get<ItemType>(Coins), new Slot(1, 1)),
            new InventoryLayer("Crowns", content.Get<ItemType>(Crowns), new Slot(1, 1)),
            new InventoryLayer("ChessPieces", content.Get<ItemType>(Pieces), new Slot(5, 2)),
            new InventoryLayer("Cards", content.Get<ItemType>(Cards), new Slot(5, 2)),
            new InventoryLayer("Outfits", content.Get<ItemType>(Outfits), new Slot(5, 2)),
            new InventoryLayer("Collectables", content.Get<ItemType>(Collectables), new Slot(5, 12)));
        foreach (var item in Mandatory(content)) inventory.AddItem(item, 1);
        return inventory;
    }

    /// <summary>The items that every player always has.</summary>
    public static IReadOnlyList<Item> Mandatory(Catalogue content) =>
        [content.Get<Item>("king"), content.Get<Item>("card-king"), content.Get<Item>("outfit-royal")];

    /// <param name="item">The item to place.</param>
    /// <param name="aside">Pixels to the right of the middle, if something else lies on the same cell.</param>
    private static GameObject MakeBoardItem(Item item, float aside = 0)
    {
        var body = BodyFactory.Body(new Sprite($"items/{item.Name}") { Origin = item.Foot });
        body.Position += new Vector2(aside / Units.PixelsPerUnit, 0);
        body.Scale = new(item.Size);
        return new GameObject(item.Name, new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            new BoardObjectRenderer(), new BoardPieceItem { Item = item }, new PickupHopAnimation(body)) { body };
    }
}
