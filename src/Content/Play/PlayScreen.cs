using System.Numerics;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// What lies over the boards while the child plays: its coins and crowns, its pieces and its bag. A scene installs it with its
/// services and then adds its <see cref="Thing"/>.
/// </summary>
public sealed class PlayScreen
{
    private readonly NewCardView newCard = new();

    /// <summary>Nothing that flies or hangs over the boards covers the menu.</summary>
    private const int InFront = 20;

    /// <summary>So far up jumps what is found, in units: nobody wears it as a hat.</summary>
    private static readonly Vector2 AboveHeads = new(0, 1.5f);

    private static readonly AudioEvent[] CoinTune = [.. Enumerable.Range(1, 8).Select(number => Sound($"coin-{number}"))];

    private readonly PlayMenu rest = new();
    private readonly WonScreen won;
    private readonly CrownFeast feast;

    /// <summary>Who covers everything just now. A new crown can come while the child looks at the map.</summary>
    private readonly HashSet<object> covers = [];

    private PlayScreen(Catalogue content)
    {
        Coins = new InventoryItemCounterView(content.Get<Item>("coin"), "coin-tray", 240, 5)
        {
            Full = "place-coin",
            Empty = "place-empty",
            Roll = "place-ten",
            PlaceSize = new SKSize(22, 24),
            Places = 10,
            Counted = Sound("clink-1"),
        }.Holding(new Image("place-coin").Sized(46, 50).At(Anchor.Left, 17, 3));
        Crowns = MakeCrowns(content);
        Pieces = new ChessPieceMenuView(content.Get<ItemType>(Belongings.Pieces),
            ChessPieces.Seats.Select(letter => (Letter: letter, Kind: ChessPieces.Kinds[letter]))
                .Select(piece => new ChessPieceView(piece.Letter, $"pieces/{piece.Kind}") { Voice = Sound($"hum-{piece.Kind}") }));
        Canvas = new Canvas("Play")
        {
            Coins.At(Anchor.TopLeft, 28, 28),
            Crowns.For(_ => PlaceCrowns(), upright: crowns => crowns.At(Anchor.TopLeft, 28, 122)),
            Pieces.At(Anchor.Bottom, -52, 28),
            Bag,
        };
        Coins.SizeChanged += () =>
        {
            if (Canvas.Shape != ScreenShape.Upright) PlaceCrowns();
        };
        PlaceBag(false);
        Items = new BoardPieceItemSystem
        {
            CoinCounter = Coins,
            CrownCounter = Crowns,
            InventoryButton = Bag,
            AudioGoToPayment = Sound("pay"),
            AudioCashRegister = Sound("till"),
        };
        Outfits = new BoardPieceOutfitterSystem((Outfit)content.Get<Item>("outfit-royal"));
        Menu = MakeMenu(content);
        Shop = MakeShop();
        Bag.Opened = Menu.Open;
        won = new WonScreen { Seat = Crowns.PlaceOf };
        Menu.VisibleChanged += isOpen => MakeRoom(Menu, isOpen);
        won.VisibleChanged += isOpen => MakeRoom(won, isOpen);
        Shop.VisibleChanged += PlaceBag;
        // It has a button of its own in that corner.
        Shop.VisibleChanged += isOpen => _ = rest.FadeTo(isOpen ? 0 : 1);
        new ChessPieceMenuSpawnController(Pieces, ChessPieces.Leader, Spot).Plug();
        Thing = new Thing("Belongings", [Items, Prices, .. Animators(content)])
        {
            Canvas.Thing,
            new Canvas("Rest", InFront) { rest }.Thing,
            rest.OpeningKey,
            Helper.Make(),
            new Canvas("Won", InFront + 1) { won }.Thing,
            new Thing("Feast", feast = new CrownFeast(won, () => covers.Count > 0 || rest.IsOpen)),
            new Canvas("Shop", -1) { Shop }.Thing,
            new Canvas("Bag screen", 5) { Menu, newCard }.Thing,
            new Thing("Inventory", new InventorySaver { SaveGuid = "inventory", MandatoryItems = Belongings.Mandatory(content) }),
            new Thing("Outfits", Outfits),
            new Thing("Names", new InventoryLocalizer()),
        };
    }

    public Thing Thing { get; }

    /// <summary>Only seen where there is a map: see <see cref="Add"/>.</summary>
    public Button MapButton { get; } = new Button(icon: "map").At(Anchor.TopRight, 28, 119);

    /// <summary>In which more can hang, such as the menu's button.</summary>
    public Canvas Canvas { get; }

    public InventoryItemCounterView Coins { get; }

    public InventoryItemCounterView Crowns { get; }

    public ChessPieceMenuView Pieces { get; }

    public InventoryToggler Bag { get; } = new();

    /// <summary>The open bag.</summary>
    public InventoryMenuView Menu { get; }

    /// <summary>The counter of a shop.</summary>
    public ShopMenuView Shop { get; }

    public BoardPieceItemSystem Items { get; }

    public BoardPieceOutfitterSystem Outfits { get; }

    public BoardTradingSpotSystem Prices { get; } = new();

    /// <summary>Binds everything by which boards give to the child and take from it. A game can have bound an inventory before.</summary>
    public static PlayScreen Install(Container services)
    {
        var content = services.Get<Catalogue>();
        services.Bind(content.Get<ItemDataBase>("Items"));
        if (!services.Has<InventorySystem>())
        {
            services.Bind(new InventorySystemSettings(content.Get<Inventory>("Beginning")));
            services.Bind<InventorySystem>();
        }
        var screen = new PlayScreen(content);
        services.Bind(screen.Items);
        services.Bind(screen.Prices);
        services.Bind(screen.Pieces);
        services.Bind(screen.Menu);
        services.Bind(screen.Shop);
        services.Bind(screen.Outfits);
        return screen;
    }

    /// <summary>The child has come to the end of the chapter.</summary>
    public void CelebrateEnd() => feast.CelebrateEnd();

    /// <summary>Beside the coins, whose tray grows with them.</summary>
    private InventoryItemCounterView PlaceCrowns() => Crowns.At(Anchor.TopLeft, 28 + Coins.Width + 16, 28);

    /// <summary>Opens the map by a button. Home lies there too, and the crowns that have been won.</summary>
    public void Add(WorldMap map, Catalogue content)
    {
        MapButton.Clicked += map.Toggle;
        Canvas.Add(MapButton);
        map.Screen.Holding(
            new Button(icon: "home", name: "home from map", clicked: GoHome).At(Anchor.TopLeft, 28, 27),
            MakeCrowns(content).At(Anchor.Top, 0, 28));
        map.VisibleChanged += isOpen => MakeRoom(map, isOpen);
        won.LeadTo(map.Toggle);
    }

    private static InventoryItemCounterView MakeCrowns(Catalogue content) => new(content.Get<Item>("crown"), "tray", 262, 0)
    {
        Full = "place-crown",
        Empty = "place-no-crown",
        PlaceSize = new SKSize(40, 28),
        Counted = Sound("clink-2"),
    };

    private void GoHome() => _ = Canvas.Game.Services.Get<SceneSystem>().LoadScene(nameof(Title));

    private void MakeRoom(object screen, bool isOpen)
    {
        if (!(isOpen ? covers.Add(screen) : covers.Remove(screen))) return;
        foreach (var element in new Element[] { Canvas, rest })
        {
            element.Touchable = covers.Count == 0;
            _ = element.FadeTo(covers.Count > 0 ? 0 : 1);
        }
    }

    /// <summary>In a shop the child needs its coins and its bag, and nothing else is in the way.</summary>
    private void PlaceBag(bool isInShop)
    {
        Pieces.Thing.Active = Crowns.Thing.Active = !isInShop;
        if (isInShop) Bag.At(Anchor.BottomRight, 36, 36);
        else Bag.At(Anchor.Bottom, 284, 20);
    }

    private static ShopMenuView MakeShop()
    {
        var seller = Traders.Seller();
        seller.Scale = new(3.2f * Units.PixelsPerUnit);
        return new ShopMenuView(seller);
    }

    private static InventoryMenuView MakeMenu(Catalogue content)
    {
        InventoryItemTypeViewer[] viewers =
        [
            new PieceViewer(content.Get<ItemType>(Belongings.Pieces)),
            new CardViewer(content.Get<ItemType>(Belongings.Cards)),
            new OutfitViewer(content.Get<ItemType>(Belongings.Outfits), (ChessPiece)content.Get<Item>("king")),
            new CollectableViewer(content.Get<ItemType>(Belongings.Collectables)),
        ];
        return new InventoryMenuView(new InventoryView(viewers.Select(viewer => viewer.ItemType)), new InventoryItemViewer(viewers));
    }

    private IEnumerable<Component> Animators(Catalogue content) =>
    [
        new BoardPieceItemCounterAnimator
        {
            ItemType = content.Get<ItemType>(Belongings.Coins),
            Counter = Coins,
            AppearOffset = AboveHeads,
            AppearScaleFactor = 1.2f,
            AppearEase = Ease.ExpoOut,
            AudioInARow = CoinTune,
            Explosion = () => Sparks("effects/spark", 8),
        },
        new BoardPieceItemCounterAnimator
        {
            ItemType = content.Get<ItemType>(Belongings.Crowns),
            Counter = Crowns,
            AppearOffset = AboveHeads,
            AppearTime = 0.5,
            AppearScaleFactor = 1.3f,
            WaitTime = 0.5,
            AudioFound = Alone("crown"),
            AudioGo = Sound("fly"),
            AudioThere = Sound("crown-seat"),
            Explosion = () => Sparks("effects/star", 16),
        },
        new BoardPieceItemChessAnimator
        {
            ItemType = content.Get<ItemType>(Belongings.Pieces),
            InventoryButton = Bag,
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
            ItemType = content.Get<ItemType>(Belongings.Collectables),
            InventoryButton = Bag,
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
            ItemType = content.Get<ItemType>(Belongings.Outfits),
            InventoryButton = Bag,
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
            ItemType = content.Get<ItemType>(Belongings.Cards),
            NewCardView = newCard,
            InventoryButton = Bag,
            AppearTime = 0.3,
            AudioFound = Sound("card"),
            AudioGo = Sound("fly"),
            AudioThere = Sound("bag"),
        },
    ];

    private static Thing Sparks(string picture, int count) => new("Sparks", new Particles(picture)
    {
        Burst = count,
        Speed = (1, 3),
        Life = (0.4f, 0.7f),
        Pull = new(0, -3),
        Spin = (-180, 180),
        Growth = 0.3f,
        Layer = "UI",
    });

    /// <summary>Lies on the ground below a piece that the child holds.</summary>
    private static Thing Spot() => new("Spot", new Sprite("markers/selected") { Layer = "Gameplay" });

    /// <summary>The music makes room for it.</summary>
    private static AudioEvent Alone(string name) =>
        Sound(name) with { AttenuateContext = true, AttenuateContextFactor = 0.4f, AttenuateContextDuration = 0.3 };

    private static AudioEvent Sound(string name) => new("effects/" + name);
}
