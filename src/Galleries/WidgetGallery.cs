using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Shows views, animations and small widgets, each on its own card.</summary>
public sealed class WidgetGallery : SceneTemplate
{
    private const int Columns = 6;
    private const float Width = 188;

    /// <summary>Distance between cards and position of the first one, in canvas units.</summary>
    private static readonly Vector2 Step = new(206, 212);
    private static readonly Vector2 First = new(31, 56);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xf9, 0xdf, 0xae);
        scene.Add(new GameObject("Camera", new Camera()));
        Element[] cards =
        [
            Hold(), Ask(), ShowErrors(), AppearAndDisappear(), Link(), Grow(),
            Corners(), Wait(), Words(), Cells(), Fit(), States(),
        ];
        var canvas = new Canvas("Widgets");
        for (var i = 0; i < cards.Length; i++)
        {
            var place = First + Step * new Vector2(i % Columns, i / Columns);
            canvas.Add(cards[i].At(Anchor.TopLeft, place.X, place.Y));
        }
        scene.Add(canvas);
        GameObject[] sheets = [Drag(), Send(), Mask(), Swing(), Play(), Race()];
        for (var i = 0; i < sheets.Length; i++)
        {
            var middle = First + new Vector2(Width / 2 + Step.X * i, Step.Y * 2 + 100) - Units.ReferenceSize / 2;
            sheets[i].Position = new Vector2(middle.X, -middle.Y) / Units.PixelsPerUnit;
            scene.Add(sheets[i]);
        }
    }

    /// <summary>A ring that fills while it is held; then a crown appears.</summary>
    private static Image Hold()
    {
        var (empty, crown) = (new Image("place-no-crown"), new Image("place-crown").Faded(0));
        return Card("TimedButton", new Image("frame-well").Sized(174, 118).At(Anchor.Middle, 0, -14),
            new TimedButton("star", () => crown.Opacity = 1, 1.5).At(Anchor.Middle, -32, -14),
            empty.At(Anchor.Middle, 52, -14), crown.At(Anchor.Middle, 52, -14));
    }

    private static Image Ask()
    {
        var answer = new Label("?", 40);
        var ask = new Button(icon: "guide", name: "ask");
        ask.Clicked += () => _ = ask.Run(async () =>
        {
            var question = new Question("Languages.Title") { Title = "Battle.Check", No = "Pebblecap.Cancel" };
            answer.Text = await ask.Game.Services.Get<Screens>().Ask(question) ? "Yes" : "No";
        });
        return Card("Question", answer.At(Anchor.Middle, 50, -12), ask.At(Anchor.Middle, -38, -14));
    }

    private static Image ShowErrors()
    {
        var (sign, words) = (new Image("interface/icons#guide-ink").Sized(30, 30), Small("", 19));
        var error = new ErrorDisplayer(words, sign) { InvisibleOnStart = true };
        return Card("ErrorDisplayer",
            new Button("answer-word", text: "Try", name: "try", clicked: () => error.ErrorMessage = "No name yet!").At(Anchor.Middle, 0, 2),
            new Row(6, "Error") { sign, words }.With(error).At(Anchor.Bottom, 0, 18));
    }

    private static Image AppearAndDisappear()
    {
        var view = new View();
        var queen = new GameObjectView(new GameObject("Shown", new Sprite("pieces/queen")), "Queen").Sized(74, 96).With(view, new GroupViewAnimator());
        return Card("View", queen.At(Anchor.Middle, 48, -14),
            new Toggle("switch", true, name: "show").With(new ViewToggler(view)).At(Anchor.Middle, -40, -14));
    }

    private static Image Link() => Card("HyperlinkView",
        new Button(icon: "link").With(new HyperlinkView("https://pawnhollow.example/")).At(Anchor.Middle, 0, 4),
        Small("pawnhollow.example", 17).With(new Underliner { Width = 2 }).At(Anchor.Bottom, 0, 16));

    /// <summary>A flag that changes its shape at each tap. Its text stays parallel to the lower edge.</summary>
    private static Image Corners()
    {
        var animator = new PolygonAnimator
        {
            { "up", 0.6, Ease.BackOut, new(0, 0.75f), new(0, 0), new(1, 0.25f), new(1, 1) },
            { "down", 0.6, Ease.BackOut, new(0, 1), new(0, 0.25f), new(1, 0), new(1, 0.75f) },
        };
        var flag = new Polygon(new(0, 0.75f), new(0, 0), new(1, 0.25f), new(1, 1)) { Colour = new SKColor(0xe9, 0x6e, 0x55) }
            .Sized(100, 80).With(animator);
        var word = new Label("Ahoy!", 24) { Colour = InterfaceColours.Cream };
        flag.Add(word.With(new PolygonLabel(flag, flag)).At(Anchor.Middle));
        var isDown = false;
        return Card("PolygonAnimator", flag.At(Anchor.Middle, -30, -14), new Button(icon: "swap", name: "flag", clicked: () =>
        {
            isDown = !isDown;
            animator.StopRoutines();
            _ = animator.Run(() => animator.Play(isDown ? "down" : "up"));
        }).Sized(60, 63).At(Anchor.Middle, 56, -14));
    }

    private static Image Wait()
    {
        var animator = new SpriteSheetAnimator
        {
            { "waiting", new([.. Enumerable.Range(1, 5).Select(i => new ImageData($"interface/kit#waiting-{i}", 0.16))]) },
        };
        animator.SetState("waiting");
        return Card("SpriteSheetAnimator", new Image("waiting-1").With(animator).At(Anchor.Middle, 0, -14));
    }

    private static Image Words()
    {
        Label[] labels = [Text("Pawn"), Text("Knight").With(new UpperText()), Text("Grasshopper")];
        return Card("TextFontSizeUnifier", new Column(2, "Labels") { labels[0], labels[1], labels[2] }
            .With(new TextFontSizeUnifier(labels) { WidthFactor = 1.7f }).At(Anchor.Middle, 0, -14));

        static Label Text(string text) => new Label(text).Sized(166, 36);
    }

    private static Image Cells()
    {
        var grid = new Grid(4, 6, "Cells").With(new GridLayoutDynamic());
        for (var i = 0; i < 8; i++) grid.Add(new Image(i < 5 ? "place-coin" : "place-empty"));
        return Card("GridLayoutDynamic", new Image("tray").Sized(164, 104).At(Anchor.Middle, 0, -16).Holding(grid.Fill(18, 16, 18, 20)));
    }

    private static Image Grow() => Card("PointerScaler",
        new Image("place-crown", "over").With(new TouchArea(), new PointerScaler()).At(Anchor.Middle, -46, -14),
        new Image("place-coin", "press").With(new TouchArea(), new PointerScaler { GrowsWhenPressed = true }).At(Anchor.Middle, 46, -14));

    /// <summary>Pieces of any size, scaled to fit their frames.</summary>
    private static Image Fit() => Card("ScaleAndCenterToFitParent", Frame("pieces/rook", -42, new(1, 1)), Frame("items/key", 42, new(0.8f, 0.8f)));

    private static Image Frame(string piece, float x, Vector2 factor)
    {
        var frame = new Image("frame-well").Sized(76, 100).At(Anchor.Middle, x, -14);
        frame.Add(new GameObject("Shown", new Sprite(piece), new ScaleAndCenterToFitParent { ScaleFactor = factor, Center = true }));
        return frame;
    }

    /// <summary>A tag that flies off and fades when the button is tapped, and drops back in at the next tap.</summary>
    private static Image States()
    {
        var drop = new TransformAnimator
        {
            { "visible", [new(TransformType.AnchorPosition, new Vector2(0, -52), 0.5, Ease.BounceOut)] },
            { "invisible", [new(TransformType.AnchorPosition, new Vector2(0, 40), 0.3, Ease.BackIn)] },
        };
        var fade = new GroupAnimator
        {
            { "visible", new(1) { Duration = 0.1 } },
            { "invisible", new(0) { Duration = 0.3, Ease = Ease.QuintIn } },
        };
        var both = new NestedAnimator { { "in", [new("visible", drop, fade)] }, { "out", [new("invisible", drop, fade)] } };
        var isOut = false;
        return Card("NestedAnimator", new Tag("Hello!").With(drop, fade, both).At(Anchor.Top, 0, 52),
            new Button(icon: "up", name: "state", clicked: () =>
            {
                isOut = !isOut;
                both.StopRoutines();
                _ = both.Run(() => both.Play(isOut ? "out" : "in"));
            }).Sized(68, 71).At(Anchor.Bottom, 0, 16));
    }

    private static GameObject Drag()
    {
        var touches = new TouchArea(Area.Box(0.8f, 1.1f, new(0, 0.55f))) { Order = 2 };
        var pawn = new GameObject("pawn", new Puppet("pieces/pawn") { Layer = "Gameplay" }, touches, new Movable { DragResetToOrigin = true });
        pawn.Position = new(0, -0.7f);
        return GallerySheet.Make(Width, "Movable: returns after a drag", pawn);
    }

    private static GameObject Send()
    {
        var (movable, touches) = (new Movable { DragEnabled = false }, new TouchArea(Area.Box(2.5f, 1.8f, new(0, -0.1f))));
        touches.Clicked += touch => movable.SetTarget(touch.WorldPosition);
        var feather = new GameObject("feather", new Sprite("items/feather"), new TouchArea(), movable) { Position = new(0, -0.5f) };
        var sheet = GallerySheet.Make(Width, "Movable: goes to a touch", feather);
        sheet.Add(touches);
        return sheet;
    }

    private static GameObject Mask()
    {
        var masker = new SpriteMasker { SpriteMaskInteraction = Masking.Inside };
        var touches = new TouchArea(Area.Box(2.5f, 1.8f, new(0, -0.1f)));
        touches.Clicked += _ => masker.SpriteMaskInteraction = (Masking)(((int)masker.SpriteMaskInteraction + 1) % 3);
        return GallerySheet.Make(Width, "SpriteMasker", new GameObject("star", new SortingGroup(), touches)
        {
            new GameObject("Hole", new Mask(), new Sprite("effects/star")) { Scale = new(3), Position = new(0, -0.15f) },
            new GameObject("Things", masker)
            {
                new GameObject("Sand", new Sprite("beach/tiles#sand-dark-1")) { Position = new(-0.5f, 0.4f) },
                new GameObject("Shell", new Sprite("beach/things/shell")) { Position = new(0, -0.4f) },
            },
        });
    }

    private static GameObject Swing() => GallerySheet.Make(Width, "Swing",
        new GameObject("lantern", new Sprite("items/lantern"), new Swing { Amplitude = 0.5f, Speed = 2.5f }) { Position = new(0, -0.4f) });

    private static GameObject Play() => GallerySheet.Make(Width, "Tweens",
        new GameObject("heart", new Sprite("items/heart"), new TouchArea(Area.Circle(0.8f)), new Plays()) { Position = new(0, -0.3f) });

    /// <summary>Coins that travel the same distance in the same time with different easing curves.</summary>
    private static GameObject Race()
    {
        Ease[] curves = [Ease.Linear, Ease.SineInOut, Ease.BackOut, Ease.ElasticOut, Ease.BounceOut];
        return GallerySheet.Make(Width, "Ease", [.. curves.Select((curve, i) =>
            new GameObject(curve.ToString(), new Sprite("effects/coin"), new Runs(curve)) { Position = new(-0.75f, 0.65f - i * 0.32f) })]);
    }

    private static Image Card(string title, params Element[] elements) =>
        new Image("paper", title).Sized(Width, 176).Holding(Small(title, 16).Sized(Width - 12, 22).At(Anchor.Top, 0, 10)).Holding(elements);

    private static Label Small(string text, float size) => new(text, size) { UsesTextFont = true, SmallestSize = 12 };

    private sealed class Runs(Ease curve) : Component
    {
        protected override void OnStarted() => _ = Run(async () =>
        {
            while (true)
            {
                await GameObject.Move(GameObject.Position with { X = 0.75f }, 1.2, curve);
                await Seconds(0.5);
                await GameObject.Move(GameObject.Position with { X = -0.75f }, 1.2, curve);
                await Seconds(0.5);
            }
        });
    }

    /// <summary>Pulses until it is tapped, then plays one animation after the other.</summary>
    private sealed class Plays : Component
    {
        [Self] private readonly TouchArea touches = null!;
        [Self] private readonly Sprite sprite = null!;

        private bool isTouched;

        protected override void OnStarted()
        {
            touches.Clicked += _ => isTouched = true;
            _ = Run(Play);
        }

        private async Task Play()
        {
            while (true)
            {
                await GameObject.Bounce(0.08f, 4, () => !isTouched, comesBack: true);
                await GameObject.Shake(0.4, 0.06f);
                await All(GameObject.Move(new(0.7f, 0.3f), 0.5, Ease.SineOut, Ease.BackOut), GameObject.Rotate(-30, 0.5, Ease.QuadOut));
                await sprite.Fade(0, 0.3);
                (GameObject.Position, GameObject.Rotation) = (new Vector2(0, -0.3f), 0);
                await All(sprite.Fade(1, 0.3), GameObject.Scale(1, 0.5, Ease.ElasticOut, from: 0.2f));
                isTouched = false;
            }
        }
    }
}
