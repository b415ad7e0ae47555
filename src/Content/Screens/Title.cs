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
        "interface/children#face-ring-rest", Avatars.PictureOf(null),
    ];

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Display.Pictures.Load([.. TitleScenery.Pictures(game, isHiding: true), .. FirstSeen], progress);

    public override void Build(Scene scene)
    {
        var game = scene.Game;
        game.Display.Background = TitleScenery.Grass;
        var stalk = MakeStalk();
        scene.Add(Land(stalk));
        scene.Add(new GameObject("Welcome", new Welcome()));
        var settings = game.Services.Get<SoundSettings>();
        var layer = scene.Services.Get<IAppContextServiceLayer>();
        var play = MakeFlower(() => Play(scene.Services));
        var launcher = new BattleArenaLauncher { PlayStory = () => Play(scene.Services) };
        var match = new MatchButton(launcher.LaunchBattleArena).At(CornerLayout.Match);
        launcher.Replaced = [play, stalk, match];
        scene.Add(new GameObject("Match", launcher));
        scene.Add(new Canvas("Title")
        {
            match,
            new Toggle(icon: "sound", isOn: settings.Any, changed: isOn => settings.Any = isOn).At(CornerLayout.Sound),
            TitleScenery.MakeVines(),
            TitleScenery.MakeName(),
            play,
            new Tag(new BuildEnv(game).FullVersionNumber ?? "", name: "version").At(CornerLayout.Version),
            (layer.MakeWhoPlays() ?? ProfileSwitcher.Make()).At(CornerLayout.WhoPlays),
            new Button(icon: "parents").With(new ParentAreaButton()).At(CornerLayout.Parents),
            ProfileMenuButton.Make(92).At(CornerLayout.WhoPlays),
            (layer.MakeBesideWhoPlays() ?? LanguageButton.Make()).At(CornerLayout.BesideWhoPlays),
        });
        scene.Add(HintSystem.Make(play));
    }

    /// <summary>The one thing to do. A question can show it again in the same place.</summary>
    internal static PrimaryButton MakeFlower(Action clicked) => new PrimaryButton(clicked).For(
        primaryButton => primaryButton.Sized(184, 184).At(Anchor.Bottom, 0, 212),
        portrait: primaryButton => primaryButton.Sized(224, 224).At(Anchor.Bottom, 0, 513));

    /// <summary>On which the flower grows.</summary>
    internal static FixedSizeImage MakeStalk() => TitleScenery.MakeStalk().For(
        stalk => stalk.At(Anchor.Bottom, 0, 68), portrait: stalk => stalk.At(Anchor.Bottom, 0, 333));

    private static void Play(Container services) => _ = services.Get<StoryLauncher>().Enter();

    private static Canvas Land(FixedSizeImage stalk)
    {
        var (behind, before) = TitleScenery.MakeFriends();
        return TitleScenery.Make([.. behind, stalk, .. before], hidden: new CharacterElement("pawn", 0.36f, "night").At(Anchor.Bottom, 390, 318));
    }

    /// <summary>While the child looks round, the music begins and the friends hop onto the lawn, one after the other.</summary>
    private sealed class Welcome : Component
    {
        private const double BetweenFriends = 0.12;

        [Inject(Optional = true)] private readonly TitleIntroState? titleIntroState = null;

        protected override void OnStarted()
        {
            _ = Run(Sing);
            _ = Run(CallFriends);
        }

        private async Task Sing()
        {
            await EndOfFrame();
            await Until(Game.Sounds.Load(["music/title"]));
            GameObject.Add(new GameObject("Music", new AudioPlayer { Sounds = ["music/title"], Volume = 0.5f }));
            // The first tap shall answer at once.
            await Until(Game.Sounds.LoadEffects());
        }

        private async Task CallFriends()
        {
            if (titleIntroState?.Consume() == true)
            {
                foreach (var characterElement in GameObject.Scene.All<CharacterElement>()) characterElement.BeHere();
                return;
            }
            await EndOfFrame();
            await Until(Game.PuppetRigs.Load([.. ChessPieces.Kinds.Values.Select(kind => $"pieces/{kind}"), "pieces/pawn@night"]));
            foreach (var characterElement in GameObject.Scene.All<CharacterElement>())
            {
                characterElement.Appear();
                await RealSeconds(BetweenFriends);
            }
        }
    }
}
