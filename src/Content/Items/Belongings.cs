using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>All that a child can own, and what it has at the beginning. Saves, maps and texts know everything here by its name.</summary>
public static class Belongings
{
    public const string Coins = "CoinItemType";
    public const string Crowns = "CrownItemType";
    public const string Pieces = "ChessPieceItemType";
    public const string Collectables = "CollectableItemType";

    private static readonly string[] Finds =
    [
        "heart", "key", "rabbit-picture", "acorn", "bell", "clover", "feather", "lantern", "mitten", "pinecone", "spinning-top", "spiral-shell", "starfish",
    ];

    public static void Install(Catalogue content)
    {
        var coins = Add(new ItemType(Coins) { Multiplicity = 999 });
        var crowns = Add(new ItemType(Crowns) { Multiplicity = 99 });
        var pieces = Add(new ItemType(Pieces) { Multiplicity = 10, Icon = "pieces/rook" });
        var collectables = Add(new ItemType(Collectables) { Multiplicity = 99, Icon = "items/starfish" });

        Item[] items =
        [
            Lying(new Item("coin", coins) { Body = "items/coin#coin-all", ItemTemplate = () => Thing("coin") }),
            Lying(new Item("crown", crowns) { Body = "items/crown#crown-all", ItemTemplate = () => Thing("crown") }),
            .. Finds.Select(name => Lying(new Item(name, collectables) { Body = $"items/{name}", ItemTemplate = () => Thing(name) })),
            .. ChessPieces.Kinds.Select(kind => new ChessPiece(kind.Value, pieces) { Id = kind.Key, RendererTemplate = $"pieces/{kind.Value}" }),
        ];
        foreach (var item in items) content.Add(item.Name, item);
        content.Add("Items", new ItemDataBase(items, [coins, crowns, pieces, collectables]));
        content.Add("Beginning", () => Beginning(content));

        ItemType Add(ItemType type)
        {
            content.Add(type.Name, type);
            return type;
        }

        // A map puts it on a board under the name of its picture.
        Item Lying(Item item)
        {
            content.Add<ThingTemplate>($"items/{item.Name}", placement =>
            {
                var thing = item.ItemTemplate!();
                thing.Get<BoardPieceItem>().Item = item;
                thing.Add(new Saver(placement.StoredName) { SaveActiveSelf = true });
                return thing;
            });
            return item;
        }
    }

    /// <summary>The king goes with every child.</summary>
    private static Inventory Beginning(Catalogue content)
    {
        var inventory = new Inventory("Beginning",
            new InventoryLayer("Coins", content.Get<ItemType>(Coins), new Slot(1, 1)),
            new InventoryLayer("Crowns", content.Get<ItemType>(Crowns), new Slot(1, 1)),
            new InventoryLayer("ChessPieces", content.Get<ItemType>(Pieces), new Slot(5, 2)),
            new InventoryLayer("Collectables", content.Get<ItemType>(Collectables), new Slot(5, 12)));
        inventory.AddItem(content.Get<Item>("king"), 1);
        return inventory;
    }

    private static Thing Thing(string name) => new(name,
        new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true }, new BoardObjectRenderer(), new BoardPieceItem())
    {
        Standing.Body(new Sprite($"items/{name}")),
    };
}
