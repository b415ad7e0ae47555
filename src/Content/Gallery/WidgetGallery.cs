using System.Numerics;
using Pawnhollow.Engine;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>What views, movements and small widgets do, each on a card of its own, to be tried.</summary>
public sealed class WidgetGallery : SceneTemplate
{
    private const int Columns = 5;

    private static readonly Vector2 CardSize = new(212, 182);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xf9, 0xdf, 0xae);
        scene.Add(new Thing("Camera", new Camera()));
        Element[] cards = [Hold(), Ask(out var popup), Complain(), ComeAndGo(), Link(), Polygon(), Waiting(), Words(), Cells(), Grow()];
        var canvas = new Canvas("Widgets");
        for (var i = 0; i < cards.Length; i++) canvas.Add(cards[i].At(Anchor.TopLeft, i % Columns * 232 + 70, i / Columns * 204 + 46));
        canvas.Add(popup);
        scene.Add(canvas);
        Thing[] sheets = [Drag(), Send(), Mask(), Swing(), Fit()];
        for (var i = 0; i < sheets.Length; i++)
        {
            sheets[i].Position = new Vector2(i * 2.9f - 5.8f, -2.25f);
            scene.Add(sheets[i]);
        }
    }

    /// <summary>The ring fills while it is held, and then a crown has come.</summary>
    private static Image Hold()
    {
        var crown = new Image("place-no-crown");
        return Card("Hold it", new TimedButton("star", () => crown.Picture = crown.Game.Content.Get<Picture>("interface/kit#place-crown"), 1.5)
            .At(Anchor.Middle, -38, -14), crown.At(Anchor.Middle, 58, -14));
    }

    private static Image Ask(out Group group)
    {
        var view = new PopupView();
        var answer = new Label("?", 40);
        view.Declined += () => Close("No");
        view.Validated += () => Close("Yes");
        group = new Group("Question")
        {
            new Cover(view.Close),
            new Image("frame-message") { Solid = true }.Sized(560, 300).At(Anchor.Middle).Holding(
                new Label("Shall we play?", 40).At(Anchor.Top, 0, 62),
                new Label("The king is ready.", 24) { FontName = "HollowRound-Medium" }.At(Anchor.Top, 0, 116),
                new Button(text: "Not now", clicked: view.Close, name: "no").At(Anchor.BottomLeft, 58, 60),
                new Button("answer-gold", icon: "check", text: "Yes!", clicked: view.Validate, name: "yes").At(Anchor.BottomRight, 58, 60)),
        }.With(view, new GroupViewAnimator { Duration = 0.2 });
        return Card("Asks first", new Button(icon: "help", name: "ask", clicked: () => view.AnimateVisible(true)).At(Anchor.Middle, -38, -14),
            answer.At(Anchor.Middle, 50, -12));

        void Close(string said)
        {
            answer.Text = said;
            view.AnimateVisible(false);
        }
    }

    private static Image Complain()
    {
        var (sign, words) = (new Image("interface/icons#info-ink").Sized(30, 30), new Label("", 19) { FontName = "HollowRound-Medium", Align = TextAlign.Left });
        var error = new ErrorDisplayer(words, sign) { InvisibleOnStart = true };
        return Card("Says what is wrong",
            new Button("answer-word", text: "Try", name: "try", clicked: () => error.ErrorMessage = "That is no name yet.").At(Anchor.Middle, 0, 2),
            new Row(6, "Error") { sign, words }.With(error).At(Anchor.Bottom, 0, 18));
    }

    private static Image ComeAndGo()
    {
        var view = new View();
        return Card("Comes and goes", new Toggle("switch", true, name: "show").With(new ViewToggler(view)).At(Anchor.Middle, -52, -14),
            new Group("Queen") { new Stage(new Sprite("pieces/queen")).Sized(88, 114).At(Anchor.Middle) }.Sized(88, 114).At(Anchor.Middle, 50, -14)
                .With(view, new GroupViewAnimator()));
    }

    private static Image Link() => Card("Opens a page",
        new Button(icon: "link").With(new HyperlinkView("https://pawnhollow.example/")).At(Anchor.Middle, 0, 4),
        new Label("pawnhollow.example", 19) { FontName = "HollowRound-Medium" }.With(new Underliner { Width = 2 }).At(Anchor.Bottom, 0, 16));

    /// <summary>A sail that is hauled in and let out, with a word along its edge.</summary>
    private static Image Polygon()
    {
        var animator = new PolygonAnimator
        {
            { "in", 0.5, Ease.BackOut, new(0.1f, 0), new(0.9f, 0), new(0.9f, 1) },
            { "out", 0.5, Ease.BackOut, new(0, 0), new(1, 0), new(0.35f, 1) },
        };
        var sail = new Polygon(new(0.1f, 0), new(0.9f, 0), new(0.9f, 1)) { Colour = new SKColor(0xe9, 0x6e, 0x55) }.Sized(120, 106).With(animator);
        var isOut = false;
        return Card("Moves its corners", sail.At(Anchor.Middle, -24, -14),
            new Button(icon: "swap", name: "sail", clicked: () =>
            {
                isOut = !isOut;
                animator.StopRoutines();
                _ = animator.Run(() => animator.Play(isOut ? "out" : "in"));
            }).Sized(64, 67).At(Anchor.Middle, 68, -14));
    }

    private static Image Waiting()
    {
        var animator = new SpriteSheetAnimator
        {
            { "waiting", new([.. Enumerable.Range(1, 5).Select(i => new ImageData($"interface/kit#waiting-{i}", 0.16))]) },
        };
        var image = new Image("waiting-1").With(animator).At(Anchor.Middle, 0, -14);
        image.SizeChanged += Begin;
        return Card("Waits", image);

        void Begin()
        {
            image.SizeChanged -= Begin;
            animator.SetState("waiting");
        }
    }

    private static Image Words()
    {
        Label[] labels = [Text("Pawn"), Text("Knight").With(new UpperText()), Text("Grasshopper")];
        return Card("One size for all", new Column(2, "Labels") { labels[0], labels[1], labels[2] }
            .With(new TextFontSizeUnifier(labels) { WidthFactor = 1.7f }).At(Anchor.Middle, 0, -14));

        static Label Text(string text) => new Label(text).Sized(180, 38);
    }

    private static Image Cells()
    {
        var grid = new Grid(4, 6, "Cells").With(new GridLayoutDynamic());
        for (var i = 0; i < 8; i++) grid.Add(new Image(i < 5 ? "place-coin" : "place-empty"));
        return Card("Cells fill it", new Image("tray").Sized(176, 108).At(Anchor.Middle, 0, -16).Holding(grid.Fill(18, 16, 18, 20)));
    }

    private static Image Grow() => Card("Grows",
        new Image("place-crown", "over").With(new TouchArea(), new PointerScaler()).At(Anchor.Middle, -46, -14),
        new Image("place-coin", "press").With(new TouchArea(), new PointerScaler { GrowsWhenPressed = true }).At(Anchor.Middle, 46, -14));

    private static Thing Drag() => GallerySheet.Make("Drag it, it goes home",
        new Thing("pawn", new Sprite("pieces/pawn") { Layer = "Gameplay" }, new TouchArea(Area.Box(0.8f, 1.1f, new(0, 0.55f))) { Order = 2 },
            new Movable { DragResetToOrigin = true }) { Position = new(0, -0.7f) });

    private static Thing Send()
    {
        var (movable, touches) = (new Movable { DragEnabled = false }, new TouchArea(Area.Box(2.5f, 1.8f, new(0, -0.1f))));
        touches.Clicked += touch => movable.SetTarget(touch.WorldPosition);
        var sheet = GallerySheet.Make("Touch where it should go", new Thing("bee", new Sprite("items/feather"), new TouchArea(), movable));
        sheet.Add(touches);
        return sheet;
    }

    private static Thing Mask()
    {
        var masker = new SpriteMasker { SpriteMaskInteraction = Masking.Inside };
        var touches = new TouchArea(Area.Box(2.5f, 1.8f, new(0, -0.1f)));
        touches.Clicked += _ => masker.SpriteMaskInteraction = (Masking)(((int)masker.SpriteMaskInteraction + 1) % 3);
        return GallerySheet.Make("Inside, outside", new Thing("mask", new SortingGroup(), touches)
        {
            new Thing("Hole", new Mask(), new Sprite("effects/star")) { Scale = new(3), Position = new(0, -0.15f) },
            new Thing("Things", masker)
            {
                new Thing("Sand", new Sprite("beach/tiles#sand-dark-1")) { Position = new(-0.5f, 0.4f) },
                new Thing("Shell", new Sprite("beach/things/shell")) { Position = new(0, -0.4f) },
            },
        });
    }

    private static Thing Swing() => GallerySheet.Make("Swings",
        new Thing("lantern", new Sprite("items/lantern"), new Swing { Amplitude = 0.7f, Speed = 2.5f }) { Position = new(0, -0.4f) });

    private static Thing Fit() => GallerySheet.Make("Breathes, shakes, flies", new Thing("heart", new Sprite("items/heart"), new TouchArea(Area.Circle(0.8f)), new Plays())
    {
        Position = new(0, -0.3f),
    });

    private static Image Card(string title, params Element[] elements) => new Image("paper", title).Sized(CardSize.X, CardSize.Y)
        .Holding(new Label(title, 16) { FontName = "HollowRound-Medium" }.At(Anchor.Top, 0, 12)).Holding(elements);

    /// <summary>Breathes until it is touched, then shows one movement after the other.</summary>
    private sealed class Plays : Component
    {
        [Self] private readonly TouchArea touches = null!;
        [Self] private readonly Sprite sprite = null!;

        private bool isTouched;

        protected override void Started()
        {
            touches.Clicked += _ => isTouched = true;
            _ = Run(Play);
        }

        private async Task Play()
        {
            while (true)
            {
                await Thing.Bounce(0.08f, 4, () => !isTouched, comesBack: true);
                await Thing.Shake(0.4, 0.06f);
                await All(Thing.Move(new(0.7f, 0.3f), 0.5, Ease.SineOut, Ease.BackOut), Thing.Rotate(-30, 0.5, Ease.QuadOut));
                await sprite.Fade(0, 0.3);
                (Thing.Position, Thing.Turn) = (new Vector2(0, -0.3f), 0);
                await All(sprite.Fade(1, 0.3), Thing.Scale(1, 0.5, Ease.ElasticOut, from: 0.2f));
                isTouched = false;
            }
        }
    }
}
