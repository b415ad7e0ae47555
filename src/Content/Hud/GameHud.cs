using Pawnhollow.Core;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// What lies over the boards while the child plays: its coins and crowns, its pieces and its bag. A scene installs it with its
/// services and then adds its <see cref="GameObject"/>.
/// </summary>
public sealed class GameHud
{
    /// <summary>Nothing that flies or hangs over the boards covers the menu.</summary>
    private const int InFront = 20;

    private readonly NewCardView newCard = new();
    private readonly Button menuButton;

    /// <summary>Menus have their buttons there, before everything else.</summary>
    private readonly Group corner = new("Corner");
    private bool isInShop;
    private readonly Screens screens;
    private readonly HintSystem hintSystem;
    private readonly WonScreen won;
    private readonly CrownCelebration celebration;

    /// <summary>
    /// Those for whom all of this is hidden now. There can be two: a new crown may come while the child looks at the map.
    /// </summary>
    private readonly HashSet<object> covers = [];

    private GameHud(Catalogue content, Screens screens, HintSystem hintSystem)
    {
        (this.screens, this.hintSystem) = (screens, hintSystem);
        Coins = new InventoryItemCounterView(content.Get<Item>("coin"), "coin-tray", 240, 5)
        {
            Full = "place-coin",
            Empty = "place-empty",
            Roll = "place-ten",
            PlaceSize = new SKSize(22, 24),
            Places = 10,
            Counted = new AudioEvent("effects/clink-1"),
        }.Holding(new Image("place-coin").Sized(46, 50).At(Anchor.Left, 17, 3));
        Crowns = MakeCrowns(content);
        Pieces = new ChessPieceMenuView(content.Get<ItemType>(ItemDefinitions.Pieces),
            ChessPieceBodies.Seats.Select(letter => (Letter: letter, Kind: ChessPieces.Kinds[letter]))
                .Select(piece => new ChessPieceView(piece.Letter, $"pieces/{piece.Kind}")
                {
                    Voice = new AudioEvent($"effects/hum-{piece.Kind}"),
                }));
        Canvas = new Canvas("Play")
        {
            Coins.At(Anchor.TopLeft, 28, 28),
            Crowns.For(_ => PlaceCrowns(), portrait: crowns => crowns.At(Anchor.TopLeft, 28, 122)),
            Pieces.At(Anchor.Bottom, -52, 28),
            Bag,
        };
        Coins.SizeChanged += () =>
        {
            if (Canvas.Shape != ScreenShape.Portrait) PlaceCrowns();
        };
        PlaceBag(isInShop: false);
        Items = new BoardPieceItemSystem
        {
            CoinCounter = Coins,
            CrownCounter = Crowns,
            InventoryButton = Bag,
            AudioGoToPayment = new AudioEvent("effects/pay"),
            AudioCashRegister = new AudioEvent("effects/till"),
        };
        Outfits = new BoardPieceOutfitterSystem((Outfit)content.Get<Item>("outfit-royal"));
        Menu = MakeMenu(content);
        Shop = MakeShop();
        Bag.Opened = () => _ = screens.Show(Menu);
        menuButton = PlayMenu.MakeButton(OpenMenu);
        won = new WonScreen { Seat = Crowns.PlaceOf };
        Menu.VisibleChanged += isOpen => MakeRoom(Menu, isOpen);
        won.VisibleChanged += isOpen => MakeRoom(won, isOpen);
        Shop.VisibleChanged += PlaceBag;
        Shop.VisibleChanged += isOpen =>
        {
            isInShop = isOpen;
            ShowCorner();
        };
        new ChessPieceMenuSpawnController(Pieces, content.Get<PieceSwitcherConfig>("Leader").Pieces, Spot).Plug();
        var pupil = ProfileMenuButton.Make(76).At(CornerLayout.Pupil);
        Controls = new HudObstacles
        {
            Elements = [Coins, Crowns, menuButton, pupil, MapButton, HelpSwitch, Pieces, .. Pieces.ChessPieceViews, Bag],
        };
        GameObject = new GameObject("Belongings", [Items, Prices, .. PickupAnimators.Make(content, Coins, Crowns, Bag, newCard)])
        {
            Canvas.GameObject,
            new Canvas("Rest", InFront) { corner.Holding(menuButton, pupil) }.GameObject,
            new GameObject("Menu key", new KeyHandler(Key.Escape, OpenMenu)),
            hintSystem.GameObject,
            new Canvas("Won", InFront + 1) { won }.GameObject,
            new GameObject("Feast", celebration = new CrownCelebration(won), new Saver("feast")),
            new Canvas("Shop", -1) { Shop }.GameObject,
            new Canvas("Bag screen", 5) { Menu, newCard }.GameObject,
            new GameObject("Inventory", new InventorySaver { SaveGuid = InventorySaver.UsualGuid, MandatoryItems = ItemDefinitions.Mandatory(content) }),
            new GameObject("Outfits", Outfits),
            new GameObject("Names", new InventoryLocalizer()),
        };
    }

    public GameObject GameObject { get; }

    /// <summary>Only seen where there is a map: see <see cref="Add"/>.</summary>
    public Button MapButton { get; } = new Button(icon: "map").At(CornerLayout.Map);

    /// <summary>Whether the child is shown the way. It is only seen where there is a way.</summary>
    public Toggle HelpSwitch => hintSystem.Switch;

    /// <summary>All that the child can touch before the boards.</summary>
    public HudObstacles Controls { get; }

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
    public static GameHud Install(Container services)
    {
        var content = services.Get<Catalogue>();
        services.Bind(content.Get<ItemDataBase>("Items"));
        if (!services.Has<InventorySystem>())
        {
            services.Bind(new InventorySystemSettings(content.Get<Inventory>("Beginning")));
            services.Bind<InventorySystem>();
        }
        services.Bind(new NewItemTracker(services.Get<InventorySystem>(),
            [content.Get<ItemType>(ItemDefinitions.Cards), content.Get<ItemType>(ItemDefinitions.Collectables)]));
        var hud = new GameHud(content, services.Get<Screens>(), HintSystem.Install(services));
        services.Bind(hud.Controls);
        services.Bind(hud.Items).As<IRewardService>();
        services.Bind(hud.Prices);
        services.Bind(hud.Pieces);
        services.Bind(hud.Menu);
        services.Bind(hud.Shop);
        services.Bind(hud.Outfits);
        services.Bind(hud);
        return hud;
    }

    /// <summary>Opens the map by a button. Home lies there too, and the crowns that have been won.</summary>
    public void Add(WorldMap map, Catalogue content)
    {
        MapButton.Clicked += map.View.Open;
        Canvas.Add(MapButton);
        AddHelp();
        map.View.Page.Holding(
            new Button(icon: "home", name: "home from map", clicked: GoHome).At(Anchor.TopLeft, 28, 27),
            MakeCrowns(content).At(Anchor.Top, 0, 28));
        map.View.VisibleChanged += isOpen => MakeRoom(map, isOpen);
        won.LeadTo(map.View.Open);
    }

    /// <summary>The child has come to the end of the chapter.</summary>
    public void CelebrateEnd() => celebration.CelebrateEnd();

    private void AddHelp()
    {
        Canvas.Add(HelpSwitch);
        var compass = hintSystem.MakeCompass(Controls);
        Canvas.Add(compass);
        compass.SiblingIndex = 0;
        Shop.VisibleChanged += isOpen => compass.Active = !isOpen;
    }

    /// <summary>Beside the coins, whose tray grows with them.</summary>
    private InventoryItemCounterView PlaceCrowns() => Crowns.At(Anchor.TopLeft, 28 + Coins.Width + 16, 28);

    private static InventoryItemCounterView MakeCrowns(Catalogue content) => new(content.Get<Item>("crown"), "tray", 262, 0)
    {
        Full = "place-crown",
        Empty = "place-no-crown",
        PlaceSize = new SKSize(40, 28),
        Counted = new AudioEvent("effects/clink-2"),
    };

    private void GoHome()
    {
        var services = Canvas.Game.Services;
        _ = services.Get<SceneSystem>().LoadScene(services.Get<IAppContextServiceLayer>().HomeScene);
    }

    /// <summary>By its button or by Escape, but not while another screen covers the button.</summary>
    private void OpenMenu()
    {
        if (corner.Touchable) _ = screens.Show(new PlayMenu());
    }

    private void MakeRoom(object screen, bool isOpen)
    {
        if (!(isOpen ? covers.Add(screen) : covers.Remove(screen))) return;
        foreach (var element in new Element[] { Canvas, hintSystem.Hand }) Show(element, covers.Count == 0);
        ShowCorner();
    }

    /// <summary>A shop has a button of its own in that corner.</summary>
    private void ShowCorner() => Show(corner, covers.Count == 0 && !isInShop);

    private static void Show(Element element, bool isShown)
    {
        element.Touchable = isShown;
        _ = element.FadeTo(isShown ? 1 : 0);
    }

    /// <summary>In a shop the child needs its coins and its bag, and nothing else is in the way.</summary>
    private void PlaceBag(bool isInShop)
    {
        foreach (var element in new Element[] { Pieces, Crowns, MapButton, HelpSwitch }) element.GameObject.Active = !isInShop;
        if (isInShop) Bag.At(Anchor.BottomRight, 36, 36);
        else Bag.At(Anchor.Bottom, 284, 20);
    }

    private static ShopMenuView MakeShop()
    {
        var seller = TraderTemplates.Seller();
        seller.Scale = new(3.2f * Units.PixelsPerUnit);
        return new ShopMenuView(seller);
    }

    private static InventoryMenuView MakeMenu(Catalogue content)
    {
        InventoryItemTypeViewer[] viewers =
        [
            new PieceViewer(content.Get<ItemType>(ItemDefinitions.Pieces)),
            new CardViewer(content.Get<ItemType>(ItemDefinitions.Cards)),
            new OutfitViewer(content.Get<ItemType>(ItemDefinitions.Outfits), (ChessPiece)content.Get<Item>("king")),
            new CollectableViewer(content.Get<ItemType>(ItemDefinitions.Collectables)),
        ];
        return new InventoryMenuView(new InventoryView(viewers.Select(viewer => viewer.ItemType)), new InventoryItemViewer(viewers));
    }

    /// <summary>Lies on the ground below a piece that the child holds.</summary>
    private static GameObject Spot() => new("Spot", new Sprite("markers/selected") { Layer = "Gameplay" });
}
