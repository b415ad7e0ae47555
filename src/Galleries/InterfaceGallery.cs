using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Shows the controls of the interface in their different states, such as switched on or locked.</summary>
public sealed class InterfaceGallery : SceneTemplate
{
    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xf9, 0xdf, 0xae);
        scene.Add(new Canvas("Gallery")
        {
            new ScrollArea(new Column(28, "Sheet")
            {
                Line("Round buttons",
                    new Button(icon: "menu"), new Button(icon: "home", name: "locked") { Locked = true },
                    new Button("gold-button", icon: "check"),
                    new Button("gold-button", icon: "trash", name: "gold-locked") { Locked = true },
                    new Toggle(icon: "sound", isOn: true), new Toggle(icon: "music")),
                Line("Buttons with text",
                    new Button(text: "Play"), new Button("answer-gold", icon: "check", text: "Yes, please"),
                    new Button(text: "Not now", name: "words-locked") { Locked = true }),
                Line("Primary button",
                    new Row(100) { new PrimaryButton(ring: 124), new PrimaryButton(ring: 124, name: "bud") { Locked = true } }.Padded(40, 40)),
                Line("Toggles",
                    new Toggle(name: "switch"), new Toggle(isOn: true, name: "switch-on"),
                    new Toggle(name: "switch-locked") { Locked = true },
                    new Toggle("check-box", name: "tick"), new Toggle("check-box", true, name: "tick-on"),
                    new Toggle("check-box", true, name: "tick-locked") { Locked = true }),
                Line("Sliders", new Slider(0.4f, name: "slider"), new Slider(0.7f, name: "slider-locked") { Locked = true }),
                Line("Text fields",
                    new TextField(hint: "Your name"), new TextField("Ada", name: "wrong") { IsInvalid = true }.Wide(200),
                    new TextField("Locked", name: "field-locked") { Locked = true }.Wide(200)),
                Line("Drop-downs",
                    new DropDown(["Norsk", "English", "Deutsch", "Français"], 1, name: "language"),
                    new DropDown(["Locked"], name: "choice-locked") { Locked = true }),
                Line("Tags and bubbles",
                    new Tag("Parents"), new Tag("A note", 32, "paper"), new Bubble(new Label("Check!")),
                    new Bubble(new Row(-4) { new Image("place-coin"), new Image("place-coin"), new Image("place-gap") }, name: "price")),
                Line("Counters", Coins(7), Crowns(2), Seats(), new Image("bag-rest")),
                Line("Tabs",
                    new TabView
                    {
                        { "Pieces", new Label("All that walk") { Colour = InterfaceColours.Cream } },
                        { "Items", new Button(icon: "bag") },
                        { "Settings", "settings", new Toggle() },
                    }.Sized(620, 300)),
                Line("Images",
                    new Image("place-crown") { KeepsShape = true }.Sized(120, 80),
                    new Image("hold-track").Holding(new Image("hold-ring") { Filled = 0.7f, FillFrom = FillFrom.Round }),
                    new Image("panel") { Filled = 0.5f }.Sized(160, 150),
                    new Image("panel") { Tint = new SKColor(0xff, 0xc0, 0xc0) }.Sized(160, 150),
                    new Group("half") { new Image("panel").Fill(), new Button(icon: "star") }.Sized(160, 150).Faded(0.5f),
                    new GameObjectView(new Sprite("pieces/king")).Sized(100, 130),
                    new Group("round") { new GameObjectView(new Sprite("pieces/queen")).Sized(160, 208) }.Sized(90, 90).Rounded(45)),
                Line("Text",
                    Text("Eight pawns went up a hill to fetch a golden crown, and came back with nine.").Wide(360),
                    new Label("Shrinks to fit", 60) { SmallestSize = 12 }.Sized(160, 60),
                    Text("<size=40><b>RED</b></size> and <color=#5f9a55>green</color>")),
            }.Padded(28, 28).Aligned(Anchor.TopLeft)) { IsOnPaper = true }.Fill(0, 0, 12, 0),
        });
    }

    private static Image Coins(int count)
    {
        var places = new Grid(5, 8) { LineGap = 3 };
        for (var i = 0; i < 10; i++) places.Add(new Image(i < count ? "place-coin" : "place-empty").Sized(22, 22));
        return new Image("coin-tray").Holding(new Image("place-coin").Sized(46, 50).At(Anchor.Left, 17, 3), places.At(Anchor.Right, 16, 2));
    }

    private static Image Crowns(int count)
    {
        var places = new Row(6);
        for (var i = 0; i < 5; i++) places.Add(new Image(i < count ? "place-crown" : "place-no-crown").Sized(40, i < count ? 28 : 23));
        return new Image("tray").Sized(262, 78).Holding(places.At(Anchor.Middle, 0, 2));
    }

    private static Image Seats() => new Image("bar-ground").Sized(300, 78).Holding(
        new Row(24) { new Image("seat-of-empty"), new Image("seat-of-chosen"), new Image("seat-of-empty") });

    private static Label Text(string text) => new(text, 22) { UsesTextFont = true, Align = TextAlign.Left, IsRich = true };

    private static Column Line(string title, params Element[] elements)
    {
        var row = new Row(24);
        foreach (var element in elements) row.Add(element);
        return new Column(10) { Text(title), row }.Aligned(Anchor.TopLeft);
    }
}
