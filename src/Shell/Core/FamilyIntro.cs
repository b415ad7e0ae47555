using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Shell;

/// <summary>
/// The start: a bud on the lawn, and a piece comes for each step that is done. The first time it opens right here, and one touch begins the
/// story; later it opens on the title.
/// </summary>
public sealed class FamilyIntro : SceneTemplate
{
    private static readonly SKColor Grass = new(0x98, 0xbd, 0x62);

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Display.Pictures.Load([.. Garden.Pictures(game), "interface/name"], progress);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = Grass;
        var sounds = scene.Services.Get<SoundSettings>();
        var stalk = Garden.MakeStalk().For(one => one.At(Anchor.Bottom, 0, 68), upright: one => one.At(Anchor.Bottom, 0, 307));
        Friend[] friends =
        [
            new Friend("pawn", 0.78f).StandAt((-404, 74), (-324, 68), (-239, 156)),
            new Friend("rook", 0.74f).StandAt((-310, 164), (-228, 161), (-181, 335)),
            new Friend("queen", 0.8f).StandAt((200, 68), (162, 68), (110, 153)),
            new Friend("king", 0.8f).StandAt((-216, 68), (-156, 68), (-93, 153)),
            new Friend("bishop", 0.74f).StandAt((310, 168), (232, 161), (200, 335)),
            new Friend("knight", 0.78f).StandAt((416, 72), (331, 68), (260, 153)),
        ];
        var (pawn, rook, queen, king, bishop, knight) = (friends[0], friends[1], friends[2], friends[3], friends[4], friends[5]);
        scene.Add(Garden.Make([rook, bishop, stalk, pawn, king, queen, knight]));
        var splash = new Splash(friends);
        scene.Add(new Thing("Splash", splash));
        scene.Add(new Canvas("Start")
        {
            new Image("interface/name", "name").For(name => name.Sized(764, 232).At(Anchor.Top, 2, -26),
                square: name => name.Sized(666, 202).At(Anchor.Top, 2, -22), upright: name => name.Sized(720, 219).At(Anchor.Top, 0, 150)),
            splash.Flower.For(one => one.Sized(184, 184).At(Anchor.Middle, 0, -56),
                upright: one => one.Sized(224, 224).At(Anchor.Middle, 0, -15)),
            new Toggle(icon: "sound", isOn: sounds.Any, changed: isOn => sounds.Any = isOn).At(Anchor.TopRight, 28, 27),
            splash.Papers.At(Anchor.Bottom, 0, 20),
        });
    }

    private sealed class Splash : Component
    {
        private const double BetweenFriends = 0.12;

        private readonly Friend[] friends;
        private int here;

        [Inject] private readonly LaunchController launch = null!;
        [Inject] private readonly FamilyNavigator navigator = null!;
        [Inject] private readonly BackendSettings backend = null!;

        public Splash(Friend[] friends)
        {
            this.friends = friends;
            Flower = new Flower(() => _ = navigator.GoToGame()) { IsBud = true };
            Papers = new Row(36, "For grown-ups")
            {
                Paper("login", () => navigator.LogIn()),
                Paper("privacy", () => navigator.OpenPage(backend.Addresses.Pages.Privacy)),
                Paper("terms", () => navigator.OpenPage(backend.Addresses.Pages.Terms)),
            };
            Papers.Thing.Active = false;
        }

        public Flower Flower { get; }

        public Row Papers { get; }

        protected override void Started() => _ = Run(Play);

        protected override void Destroyed() => launch.StateChanged -= Call;

        private static Button Paper(string text, Func<Task> clicked) =>
            new Button("interface/children#line", text: "", clicked: () => _ = clicked(), name: text) { FontSize = 24 }.Says(text).Sized(140, 44);

        private async Task Play()
        {
            await EndOfFrame();
            await Until(Game.Figures.Load([.. friends.Select(friend => $"pieces/{friend.Thing.Name}")]));
            launch.StateChanged += Call;
            await launch.Launch();
            while (here < friends.Length)
            {
                Call(launch.State);
                await RealSeconds(BetweenFriends);
            }
            if (!launch.IsFirstTime)
            {
                await navigator.GoOn();
                return;
            }
            Flower.IsBud = false;
            Papers.Thing.Active = !backend.IsOffline;
        }

        private void Call(LaunchState state)
        {
            if (here < friends.Length) friends[here++].Appear();
        }
    }
}
