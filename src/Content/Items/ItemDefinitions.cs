using System.Numerics;
using Pawnhollow.Core;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>All that a child can own, and what it has at the beginning. Saves, maps and texts know everything here by its name.</summary>
public static class ItemDefinitions
{
    public const string Coins = "CoinItemType";
    public const string Crowns = "CrownItemType";
    public const string Pieces = "ChessPieceItemType";
    public const string Cards = "CardItemType";
    public const string Outfits = "OutfitItemType";
    public const string Collectables = "CollectableItemType";

    private static readonly string[] Finds =
    [
        "heart", "key", "acorn", "bell", "clover", "feather", "lantern", "mitten", "pinecone",
        "spinning-top", "spiral-shell", "starfish",
    ];

    /// <summary>The pieces in the order in which the child meets them, by their letters.</summary>
    private const string Meetings = "krpnbq";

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
            UnlockOrder = Meetings.IndexOf(kind.Key, StringComparison.Ordinal),
        })];
        var ways = new CardCategory("ways") { Colour = new SKColor(0x33, 0x70, 0x5f) };

        Item[] items =
        [
            Lying(content, new Item("coin", coins) { Body = "items/coin#coin-all" }),
            Lying(content, new Item("crown", crowns) { Body = "items/crown#crown-all" }),
            Lying(content, new Item("rabbit-picture", collectables)
            {
                Body = "items/rabbit-picture",
                Size = 0.42f,
                Foot = new SKPoint(152, 250),
            }),
            .. Finds.Select(name => Lying(content, new Item(name, collectables)
            {
                Body = $"items/{name}",
                // They come in pairs.
                Multiplicity = name == "mitten" ? 2 : -1,
            })),
            .. army,
            .. army.Select((piece, order) => Lying(content, new Card($"card-{piece.Name}", cards)
            {
                Body = $"items/card-{piece.Name}",
                Size = 0.42f,
                Foot = new SKPoint(62, 164),
                Category = ways,
                Order = order,
                Piece = piece,
                AudioClip = new AudioEvent("effects/hum-" + piece.Name),
                UnlockOrder = piece.UnlockOrder,
            })),
            .. new[] { "royal", "gardener", "pirate", "stargazer", "bee", "winter", "ghost" }.Select(name => Lying(content, new Outfit($"outfit-{name}", outfits)
            {
                Body = $"items/outfit-{name}",
                Size = 0.4f,
                Foot = new SKPoint(100, 240),
                Skin = name == "royal" ? null : name,
                // One crew needs another.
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

    /// <summary>An item that can lie on a board. A map puts it there under the name of its picture.</summary>
    private static Item Lying(Catalogue content, Item item)
    {
        item.ItemTemplate = () => Lie(item);
        content.Add<ObjectTemplate>($"items/{item.Name}", placementContext =>
        {
            var gameObject = Lie(item, placementContext.Plan.Settings.Float("aside"));
            gameObject.Add(new Saver(placementContext.StoredName) { SaveActiveSelf = true });
            return gameObject;
        });
        return item;
    }

    /// <summary>The king goes with every child, in his own clothes and with the card that explains him.</summary>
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

    /// <summary>What no child is ever without.</summary>
    public static IReadOnlyList<Item> Mandatory(Catalogue content) =>
        [content.Get<Item>("king"), content.Get<Item>("card-king"), content.Get<Item>("outfit-royal")];

    /// <param name="item">What lies there.</param>
    /// <param name="aside">How many pixels to the right of the middle, where something else lies in the same square.</param>
    private static GameObject Lie(Item item, float aside = 0)
    {
        var body = BodyFactory.Body(new Sprite($"items/{item.Name}") { Origin = item.Foot });
        body.Position += new Vector2(aside / Units.PixelsPerUnit, 0);
        body.Scale = new(item.Size);
        return new GameObject(item.Name, new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            new BoardObjectRenderer(), new BoardPieceItem { Item = item }, new PickupHopAnimation(body)) { body };
    }
}
