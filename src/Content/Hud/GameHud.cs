using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>
/// The heads-up display during play. Puts together its parts, <see cref="PieceBar"/>, <see cref="HudCounters"/> and <see cref="HudCorner"/>,
/// and its screens. A scene calls <see cref="Install"/>, then adds the object of this component.
/// </summary>
public sealed class GameHud : Component
{
    private readonly HudState state;
    private readonly HudCorner corner;
    private readonly HintSystem hintSystem;
    private readonly WonScreen won;
    private readonly HudObstacles controls;

    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    private GameHud(Container services)
    {
        var (content, screens) = (services.Get<Catalogue>(), services.Get<Screens>());
        var (bagScreen, shop, newCard) = (MakeBagScreen(content), new ShopMenuView(TraderTemplates.Seller()), new NewCardView());
        hintSystem = HintSystem.Install(services);
        state = new HudState(shop, newCard);
        var counters = new HudCounters(content, state);
        var bar = new PieceBar(content, state);
        corner = new HudCorner(state, screens, hintSystem.Switch);
        won = new WonScreen(counters.Crowns.PlaceOf);
        state.Covers.AddRange([bagScreen, won]);
        bar.Bag.Opened = () => _ = screens.Show(bagScreen);
        Canvas = new Canvas("Play") { counters.Coins, counters.Crowns, bar.Pieces, bar.Bag };
        controls = new HudObstacles
        {
            Elements = [counters.Coins, counters.Crowns, .. corner.Controls, bar.Pieces, .. bar.Pieces.ChessPieceViews, bar.Bag],
        };
        var items = new BoardPieceItemSystem
        {
            CoinCounter = counters.Coins,
            CrownCounter = counters.Crowns,
            InventoryButton = bar.Bag,
            AudioGoToPayment = new AudioEvent("effects/pay"),
            AudioCashRegister = new AudioEvent("effects/till"),
        };
        var prices = new BoardTradingSpotSystem();
        var outfits = new BoardPieceOutfitterSystem((Outfit)content.Get<Item>("outfit-royal"));
        var animators = PickupAnimators.Make(content, counters.Coins, counters.Crowns, bar.Bag, newCard);
        _ = new GameObject("Belongings", [this, state, counters, bar, corner, prices])
        {
            // Found items also reach their counters while a menu or the shop is open. Otherwise, they would hang in the air there.
            new GameObject("Items", [items, .. animators]) { IgnoresPause = true },
            Canvas.GameObject,
            corner.Canvas.GameObject,
            new GameObject("Menu key", new KeyHandler(Key.Escape, corner.OpenMenu)),
            hintSystem.GameObject,
            new Canvas("Won", HudCorner.TopOrder + 1) { won }.GameObject,
            new GameObject("Feast", new CrownCelebration(won, hintSystem.IdleHint), new Saver("feast")),
            new Canvas("Shop", -1) { shop }.GameObject,
            new Canvas("Bag screen", 5) { bagScreen, newCard }.GameObject,
            new GameObject("Inventory", new InventorySaver { SaveGuid = InventorySaver.UsualGuid, MandatoryItems = ItemDefinitions.Mandatory(content) }),
            new GameObject("Outfits", outfits),
            new GameObject("Names", new InventoryLocalizer()),
        };
        services.Bind(controls);
        services.Bind(items).As<IRewardService>();
        services.Bind(prices);
        services.Bind(bar.Pieces);
        services.Bind(bagScreen);
        services.Bind(shop);
        services.Bind(outfits);
    }

    public Canvas Canvas { get; }

    /// <summary>
    /// Binds the inventory and everything that moves items between the boards and the HUD. Keeps an inventory or its settings if the game
    /// has bound them before.
    /// </summary>
    public static void Install(Container services)
    {
        var content = services.Get<Catalogue>();
        services.Bind(content.Get<ItemDataBase>("Items"));
        if (!services.Has<InventorySystem>())
        {
            if (!services.Has<InventorySystemSettings>()) services.Bind(new InventorySystemSettings(content.Get<Inventory>("Beginning")));
            services.Bind<InventorySystem>();
        }
        services.Bind(new NewItemTracker(services.Get<InventorySystem>(),
            [content.Get<ItemType>(ItemDefinitions.Cards), content.Get<ItemType>(ItemDefinitions.Collectables)]));
        services.Bind(new GameHud(services));
    }

    /// <summary>
    /// Adds the map button, the help switch and the compass to the HUD, and a home button and the crown counter to the map.
    /// </summary>
    public void Add(WorldMap map)
    {
        corner.AddMap(map.View.Open, hintSystem.MakeCompass(controls), Canvas);
        map.View.Page.Holding(
            new Button(icon: "home", name: "home from map", clicked: () => _ = scenes.LoadScene(layer.HomeScene)).At(Anchor.TopLeft, 28, 27),
            HudCounters.CreateCrownCounter(Game.Content).At(Anchor.Top, 0, 28));
        state.Covers.Add(map.View);
        won.AddMapButton(map.View.Open);
    }

    /// <summary>
    /// Hides the canvas behind a screen that covers the HUD, with all items that fly there. Hides the hint hand behind any screen, because
    /// it would point at something behind it.
    /// </summary>
    protected override void LateUpdate()
    {
        Canvas.ShowWhile(!state.IsCovered);
        hintSystem.Hand.FadeTowards(state.IsAnyScreenOpen ? 0 : 1);
    }

    private static InventoryMenuView MakeBagScreen(Catalogue content)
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
}
