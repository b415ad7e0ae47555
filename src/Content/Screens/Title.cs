using System.Numerics;
using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>The first thing that a child sees: friends on a lawn, and one thing to do.</summary>
public sealed class Title : SceneTemplate
{
    /// <summary>The title is not seen before these have been painted.</summary>
    private static readonly string[] FirstSeen =
    [
        .. new[] { "shadow", "leaves", "petals", "lip", "disc", "sign" }.Select(part => $"interface/kit#bloom-rest-{part}"),
        "interface/name", "interface/kit#round-button-rest", "interface/icons#sound",
        // All faces lie in one drawing.
        "interface/children#face-ring-rest", Faces.PictureOf(null),
    ];

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Display.Pictures.Load([.. Garden.Pictures(game, isHiding: true), .. FirstSeen], progress);

    public override void Build(Scene scene)
    {
        var game = scene.Game;
        game.Display.Background = Garden.Grass;
        var stalk = MakeStalk();
        scene.Add(Land(stalk));
        scene.Add(new Thing("Welcome", new Welcome()));
        var settings = game.Services.Get<SoundSettings>();
        var layer = scene.Services.Get<IAppContextServiceLayer>();
        var play = MakeFlower(() => Play(scene.Services));
        var launcher = new BattleArenaLauncher { PlayStory = () => Play(scene.Services) };
        var match = new WayToMatch(launcher.LaunchBattleArena).At(Corners.Match);
        launcher.Replaced = [play, stalk, match];
        scene.Add(new Thing("Match", launcher));
        scene.Add(new Canvas("Title")
        {
            match,
            new Toggle(icon: "sound", isOn: settings.Any, changed: isOn => settings.Any = isOn).At(Corners.Sound),
            Garden.MakeVines(),
            Garden.MakeName(),
            play,
            new Tag(new BuildEnv(game).FullVersionNumber ?? "", name: "version").At(Corners.Version),
            (layer.MakeWhoPlays() ?? ProfileSwitcher.Make()).At(Corners.WhoPlays),
            new Button(icon: "parents").With(new ParentAreaDoor()).At(Corners.Parents),
            ProfileSessionDoor.Make(92).At(Corners.WhoPlays),
            (layer.MakeBesideWhoPlays() ?? LanguageSign.Make()).At(Corners.BesideWhoPlays),
        });
        scene.Add(Helper.Make(play));
    }

    /// <summary>The one thing to do. A question can show it again in the same place.</summary>
    internal static Flower MakeFlower(Action clicked) => new Flower(clicked).For(
        flower => flower.Sized(184, 184).At(Anchor.Bottom, 0, 212),
        upright: flower => flower.Sized(224, 224).At(Anchor.Bottom, 0, 513));

    /// <summary>On which the flower grows.</summary>
    internal static Cutout MakeStalk() => Garden.MakeStalk().For(
        stalk => stalk.At(Anchor.Bottom, 0, 68), upright: stalk => stalk.At(Anchor.Bottom, 0, 333));

    private static void Play(Container services) => _ = services.Get<StoryDoor>().Enter();

    private static Canvas Land(Cutout stalk)
    {
        var (behind, before) = Garden.MakeFriends();
        return Garden.Make([.. behind, stalk, .. before], hidden: new Friend("pawn", 0.36f, "night").At(Anchor.Bottom, 390, 318));
    }

    /// <summary>While the child looks round, the music begins and the friends hop onto the lawn, one after the other.</summary>
    private sealed class Welcome : Component
    {
        private const double BetweenFriends = 0.12;

        [Inject(Optional = true)] private readonly Lawn? lawn = null;

        protected override void Started()
        {
            _ = Run(Sing);
            _ = Run(CallFriends);
        }

        private async Task Sing()
        {
            await EndOfFrame();
            await Until(Game.Sounds.Load(["music/title"]));
            Thing.Add(new Thing("Music", new AudioPlayer { Sounds = ["music/title"], Volume = 0.5f }));
            // The first tap shall answer at once.
            await Until(Game.Sounds.LoadEffects());
        }

        private async Task CallFriends()
        {
            if (lawn?.Take() == true)
            {
                foreach (var friend in Thing.Scene.All<Friend>()) friend.BeHere();
                return;
            }
            await EndOfFrame();
            await Until(Game.Figures.Load([.. ChessPieces.Kinds.Values.Select(kind => $"pieces/{kind}"), "pieces/pawn@night"]));
            foreach (var friend in Thing.Scene.All<Friend>())
            {
                friend.Appear();
                await RealSeconds(BetweenFriends);
            }
        }
    }
}
