using Pawnhollow.Core;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// The heads-up display during play: coin and crown counters, piece bar, bag, menu and shop. A scene calls <see cref="Install"/>, then adds
/// <see cref="GameObject"/>.
/// </summary>
public sealed class GameHud
{
    /// <summary>Canvas order of the menu button, above everything that flies or hangs over the boards.</summary>
    private const int TopOrder = 20;

    private readonly NewCardView newCard = new();
    private readonly Button menuButton;

    /// <summary>
    /// Holds the menu and profile buttons, above everything else. Hidden while another screen is open, which shows its own button in this
    /// corner.
    /// </summary>
    private readonly Group corner = new("Corner");
    private readonly Screens screens;
    private readonly HintSystem hintSystem;
    private readonly WonScreen won;
    private readonly CrownCelebration celebration;

    /// <summary>The open screens of the scene. There can be two: a new crown may arrive while the map is open.</summary>
    private readonly HashSet<Sheet> openScreens = [];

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
            ChessPieceBodies.SlotOrder.Select(letter => (Letter: letter, Kind: ChessPieces.Kinds[letter]))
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
        ArrangeForShop(isInShop: false);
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
        won = new WonScreen { FindCrownSlot = Crowns.PlaceOf };
        Shop.VisibleChanged += ArrangeForShop;
        foreach (var screen in new Sheet[] { Menu, won, Shop, newCard }) HideHudBehind(screen);
        new ChessPieceMenuSpawnController(Pieces, content.Get<PieceSwitcherConfig>("Leader").Pieces, MakeGroundMarker).Plug();
        var pupil = ProfileMenuButton.Make(76).At(CornerLayout.Pupil);
        Controls = new HudObstacles
        {
            Elements = [Coins, Crowns, menuButton, pupil, MapButton, HelpSwitch, Pieces, .. Pieces.ChessPieceViews, Bag],
        };
        GameObject = new GameObject("Belongings", [Items, Prices, .. PickupAnimators.Make(content, Coins, Crowns, Bag, newCard)])
        {
            Canvas.GameObject,
            new Canvas("Rest", TopOrder) { corner.Holding(menuButton, pupil) }.GameObject,
            new GameObject("Menu key", new KeyHandler(Key.Escape, OpenMenu)),
            hintSystem.GameObject,
            new Canvas("Won", TopOrder + 1) { won }.GameObject,
            new GameObject("Feast", celebration = new CrownCelebration(won), new Saver("feast")),
            new Canvas("Shop", -1) { Shop }.GameObject,
            new Canvas("Bag screen", 5) { Menu, newCard }.GameObject,
            new GameObject("Inventory", new InventorySaver { SaveGuid = InventorySaver.UsualGuid, MandatoryItems = ItemDefinitions.Mandatory(content) }),
            new GameObject("Outfits", Outfits),
            new GameObject("Names", new InventoryLocalizer()),
        };
    }

    public GameObject GameObject { get; }

    /// <summary>Visible only in scenes with a map, see <see cref="Add"/>.</summary>
    public Button MapButton { get; } = new Button(icon: "map").At(CornerLayout.Map);

    /// <summary>
    /// Turns the arrows to the next goal on or off. Visible only in scenes with a map, because only these have a path to follow.
    /// </summary>
    public Toggle HelpSwitch => hintSystem.Switch;

    /// <summary>All touchable controls in front of the boards.</summary>
    public HudObstacles Controls { get; }

    /// <summary>The canvas of the HUD. A scene can add controls of its own.</summary>
    public Canvas Canvas { get; }

    public InventoryItemCounterView Coins { get; }

    public InventoryItemCounterView Crowns { get; }

    public ChessPieceMenuView Pieces { get; }

    public InventoryToggler Bag { get; } = new();

    /// <summary>The screen that shows what is in the bag.</summary>
    public InventoryMenuView Menu { get; }

    public ShopMenuView Shop { get; }

    public BoardPieceItemSystem Items { get; }

    public BoardPieceOutfitterSystem Outfits { get; }

    public BoardTradingSpotSystem Prices { get; } = new();

    /// <summary>
    /// Binds the inventory and everything that moves items between the boards and the HUD. Keeps an inventory that the game has bound
    /// before.
    /// </summary>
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

    /// <summary>
    /// Adds the map button, the help switch and the compass to the HUD, and a home button and the crown counter to the map.
    /// </summary>
    public void Add(WorldMap map, Catalogue content)
    {
        MapButton.Clicked += map.View.Open;
        Canvas.Add(MapButton);
        AddHelp();
        map.View.Page.Holding(
            new Button(icon: "home", name: "home from map", clicked: GoHome).At(Anchor.TopLeft, 28, 27),
            MakeCrowns(content).At(Anchor.Top, 0, 28));
        HideHudBehind(map.View);
        won.AddMapButton(map.View.Open);
    }

    /// <summary>Celebrates that the player has reached the end of the chapter.</summary>
    public void CelebrateEnd() => celebration.CelebrateEnd();

    private void AddHelp()
    {
        Canvas.Add(HelpSwitch);
        var compass = hintSystem.MakeCompass(Controls);
        Canvas.Add(compass);
        compass.SiblingIndex = 0;
        Shop.VisibleChanged += isOpen => compass.Active = !isOpen;
    }

    /// <summary>Places the crown counter beside the coin counter, which gets wider with more coins.</summary>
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

    /// <summary>Opens the menu, by its button or the Escape key. Does nothing while another screen covers the button.</summary>
    private void OpenMenu()
    {
        if (corner.Touchable) _ = screens.Show(new PlayMenu());
    }

    /// <summary>
    /// Hides the hint hand while the screen is open, because it would point at something behind it. Also hides the rest of the HUD, except
    /// what the player needs there: a shop has only its own button in the corner, and a new card flies into the bag.
    /// </summary>
    private void HideHudBehind(Sheet screen) => screen.VisibleChanged += isOpen =>
    {
        if (!(isOpen ? openScreens.Add(screen) : openScreens.Remove(screen))) return;
        Show(Canvas, openScreens.All(open => open == Shop || open == newCard));
        Show(corner, openScreens.All(open => open == newCard));
        Show(hintSystem.Hand, openScreens.Count == 0);
    };

    private static void Show(Element element, bool isShown)
    {
        element.Touchable = isShown;
        _ = element.FadeTo(isShown ? 1 : 0);
    }

    /// <summary>
    /// Arranges the HUD for a shop or for play. In a shop the player needs only coins and bag, so the other controls are hidden.
    /// </summary>
    private void ArrangeForShop(bool isInShop)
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

    /// <summary>Creates the marker on the ground below a piece that the player holds.</summary>
    private static GameObject MakeGroundMarker() => new("Spot", new Sprite("markers/selected") { Layer = "Gameplay" });
}
