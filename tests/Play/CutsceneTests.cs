using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>No character, marker or button of a film hides what the player should see.</summary>
public sealed class CutsceneTests : SceneTemplate
{
    /// <summary>Start of the group picture in the ending, and of the photo of it, in seconds.</summary>
    private const double GroupPicture = 13;
    private const double Photo = 18;

    private Func<Game, Cutscene> cutscene = _ => Ending.Play();
    private double start;

    /// <summary>The four window shapes. They are small, because the tests compare many pictures.</summary>
    public static TheoryData<int, int> Windows => new() { { 640, 360 }, { 480, 360 }, { 480, 520 }, { 360, 640 } };

    public override void Install(Container services) => services.Bind<BoardClipSounds>().As<IClipSoundPlayer>();

    public override void Build(Scene scene)
    {
        var screen = new CutsceneScreen(cutscene(scene.Game), Ending.Timeout, () => { });
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new Canvas("Film") { screen });
        scene.Add(new GameObject("Start", new Starter(screen)));
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Ending_group_picture_hides_no_face(int width, int height)
    {
        using var game = Play(width, height);
        // A touch shows the button early.
        game.Tap(new Vector2(width / 2, 10));
        foreach (var time in (double[])[GroupPicture + 1, Photo + 1])
        {
            WaitUntil(game, time);
            var actors = FindActors(game);
            Assert.Equal(27, actors.Count);
            foreach (var (name, actor) in actors) ExpectFace(game, name, actor);
            var king = actors["king"];
            Assert.Equal(0, king.Position.X, 1f);
            Assert.Equal(king.Position.Y, actors.Values.Min(actor => actor.Position.Y));
            Assert.InRange(MeasureVisible(game, king, show => king.Active = show), 0.98, 1.01);
        }
        game.ExpectNoFailures();
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Opening_button_hides_neither_villain_nor_markers(int width, int height)
    {
        cutscene = _ => Opening.Play();
        using var game = Play(width, height);
        game.Tap(new Vector2(width / 2, 10));
        // The villain waves, sulks and lands in the castle.
        foreach (var time in (double[])[5.5, 8.7, 17.8])
        {
            WaitUntil(game, time);
            ExpectFace(game, $"villain at {time} s", FindActors(game)["villain"]);
        }
        WaitUntil(game, 26);
        ExpectMarkers(game);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Parents_film_shows_all_markers_around_king()
    {
        cutscene = game => game.Content.Get<Cutscene>("parents");
        using var game = Play(640, 360);
        // Check the markers just before the hand covers one.
        WaitUntil(game, 8.4);
        ExpectMarkers(game);
    }

    [Theory]
    [InlineData("king", 8)]
    [InlineData("queen", 16)]
    [InlineData("rook", 8)]
    [InlineData("bishop", 8)]
    [InlineData("knight", 8)]
    [InlineData("pawn", 2)]
    public void Card_shows_marker_for_each_move(string kind, int moves)
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("BeachChapter");
        var view = new CardView { Card = game.Game.Content.All<Item>().OfType<Card>().Single(card => card.Name == $"card-{kind}") }.At(Anchor.Middle);
        game.Add(new Canvas("Table") { view });
        game.Step(3);
        var piece = view.GameObject.FindBelow<Puppet>()!.GameObject;
        using var with = game.TakeSnapshot();
        piece.Active = false;
        using var without = game.TakeSnapshot();
        // The middle of a marker is the only golden spot on the board.
        var (left, top) = (without.Width / 2 - 160, without.Height / 2 - 64);
        var gold = Enumerable.Range(left, 320).SelectMany(x => Enumerable.Range(top, 282).Select(y => (X: x, Y: y)))
            .Where(at => without[at.X, at.Y] == new SKColor(0xf8, 0xc4, 0x55)).ToArray();
        Assert.InRange(gold.Length, 30 * moves, 42 * moves);
        Assert.Equal(0, gold.Count(at => with[at.X, at.Y] != without[at.X, at.Y]));
    }

    /// <summary>The music is quieter than the effects, so many of them at once would hide it.</summary>
    [Fact]
    public void Ending_effects_leave_room_for_music()
    {
        using var game = Play(640, 360);
        for (var second = 0; second < Ending.Timeout; second++)
        {
            var before = game.PlayedSounds.Count;
            game.Wait(1);
            var effects = game.PlayedSounds.Skip(before).Where(one => !one.Sound.Name.Contains('/')).ToArray();
            Assert.True(effects.Sum(one => one.Volume) < 4,
                $"In second {second} begin {string.Join(", ", effects.Select(one => $"{one.Sound.Name} {one.Volume:0.0}"))}");
        }
    }

    /// <summary>Waits until this many seconds of the film are over.</summary>
    private void WaitUntil(TestGame game, double time) => game.Wait(time - (game.Game.Clock.RealTime - start));

    private static Dictionary<string, GameObject> FindActors(TestGame game) =>
        game.Game.Scenes.All<Puppet>().Select(puppet => puppet.GameObject.Parent!).Where(actor => actor.IsActiveInTree).ToDictionary(actor => actor.Name);

    private static void ExpectFace(TestGame game, string name, GameObject actor)
    {
        var puppet = actor.FindBelow<Puppet>()!;
        var seen = MeasureVisible(game, actor, show => puppet.Show("face", show));
        Assert.True(seen > 0.95, $"Only {seen:P0} of the face can be seen: {name}");
    }

    private static void ExpectMarkers(TestGame game)
    {
        var markers = game.Game.Scenes.All<Sprite>().Select(sprite => sprite.GameObject.Parent!)
            .Where(one => one.Name.StartsWith("flower", StringComparison.Ordinal)).ToArray();
        Assert.Equal(8, markers.Length);
        foreach (var marker in markers)
        {
            var seen = MeasureVisible(game, marker, show => marker.Active = show);
            Assert.True(seen > 0.75, $"Only {seen:P0} can be seen: {marker.Name}");
        }
    }

    /// <summary>
    /// Returns which share of an object's pixels is visible, from 0 to 1: neither another character nor the button hides them.
    /// </summary>
    /// <param name="game">The game.</param>
    /// <param name="owner">The measured character, or the one to which the measured part belongs.</param>
    /// <param name="show">Shows or hides the measured object.</param>
    private static double MeasureVisible(TestGame game, GameObject owner, Action<bool> show)
    {
        var seen = Count();
        var others = owner.Parent!.Children.Append(game.Game.Scenes.All<PrimaryButton>(includeInactive: true).Single().GameObject)
            .Where(other => other != owner && other.Active).ToArray();
        foreach (var other in others) other.Active = false;
        var whole = Count();
        foreach (var other in others) other.Active = true;
        Assert.NotEqual(0, whole);
        return seen / whole;

        double Count()
        {
            using var with = game.TakeSnapshot();
            show(false);
            using var without = game.TakeSnapshot();
            show(true);
            return with.Difference(without, 8);
        }
    }

    private TestGame Play(int width, int height)
    {
        var game = new TestGame(AllContent.Install);
        game.Game.Display.Resize(width, height);
        game.Load(this);
        start = game.Game.Clock.RealTime;
        return game;
    }

    private sealed class Starter(CutsceneScreen screen) : Component
    {
        protected override void OnStarted() => _ = screen.Run(screen.Play);
    }
}
