namespace Pawnhollow.Galleries;

/// <summary>Small widgets for use beside a board: piece slots, hints, a layered menu and an inventory page.</summary>
public sealed class PlayWidgets : BoardScene
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('o', "items/coin").Object('#', "beach/rock-1");

    private const string Drawing = """
        ~~....~~
        ~..o...~
        ~.K..#.~
        ~~....~~
        """;

    public PlayWidgets() : base(Legend.Read("Beach", Drawing) with { Rules = "World" }) => HasHud = true;

    public override void Build(Scene scene)
    {
        base.Build(scene);
        var pieces = scene.Services.Get<ChessPieceMenuView>();
        var board = scene.Find<Board>()!;
        scene.Add(new Canvas("Widgets", 20)
        {
            new Column(8, "Cards") { Seats(pieces), Hints(), SeeThrough(board), Layers(), Page(scene.Game.Content) }
                .Aligned(Anchor.Top).At(Anchor.TopLeft, 8, 116),
        });
    }

    private static Image Seats(ChessPieceMenuView pieces)
    {
        var panel = new DebugPanel(pieces);
        (string Name, Action<bool> Toggle)[] seats =
        [
            ("pawn", panel.TogglePawn), ("rook", panel.ToggleRook), ("bishop", panel.ToggleBishop),
            ("knight", panel.ToggleKnight), ("king", panel.ToggleKing), ("queen", panel.ToggleQueen),
        ];
        return Card("DebugPanel", new Row(4, "Seats").Holding(seats.Select(seat =>
            new Toggle("check-box", true, changed: seat.Toggle, name: $"seat {seat.Name}").Sized(38, 38))).With(panel));
    }

    /// <summary>Creates the toggle icon for hints. Code that shows hints would subscribe to it; this gallery has none.</summary>
    private static Image Hints()
    {
        var hints = new LeaderHints("interface/icons#eye-ink", "interface/icons#eye-off-ink");
        var sign = new Image("interface/icons#eye-off-ink", "hints").Sized(44, 44).With(new TouchArea(), hints);
        sign.GameObject.Find<TouchArea>()!.Clicked += _ => hints.Toggle();
        return Card("LeaderHints", sign);
    }

    private static Image SeeThrough(Board board) => Card("SetAlpha of a board",
        new Toggle("switch", changed: isOn => board.SetAlpha(isOn ? 0.4f : 1), name: "see through"));

    private static Image Layers()
    {
        ViewAsync[] layers = [.. new[] { "Who", "What", "Where" }.Select((_, i) => new ViewAsync { Visible = i == 0 })];
        var pages = new Group("Layers").Sized(90, 40).Holding(layers.Select((layer, i) =>
            new Label(((string[])["Who", "What", "Where"])[i], 24).Fill().With(layer, new GroupAnimator { { "visible", new(1) }, { "invisible", new(0) } })));
        Button next = Small("right"), back = Small("left"), start = Small("match");
        return Card("MultiplayerMenuView", new Row(8, "Menu") { back, pages, next, start }.With(new MultiplayerMenuView(layers, next, back, start)));

        static Button Small(string icon) => new Button(icon: icon, name: $"layer {icon}").Sized(46, 48);
    }

    private static Image Page(Catalogue content)
    {
        var page = new InventoryLayerView(content.Get<ItemType>(ItemDefinitions.Cards)).Sized(756, 400);
        return Card("InventoryViewPopulator", new Group("Page").Sized(260, 126).Holding(page.Scaled(0.31f).At(Anchor.Middle))
            .With(new InventoryViewPopulator(page)), height: 170);
    }

    private static Image Card(string title, Element what, float height = 96) => new Image("paper", title).Sized(300, height)
        .Holding(new Label(title, 16) { UsesTextFont = true }.At(Anchor.Top, 0, 8), what.At(Anchor.Bottom, 0, 14));
}
