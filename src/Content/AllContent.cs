using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Fills the catalogue of a game with everything that ships.</summary>
public static class AllContent
{
    public static void Install(Game game)
    {
        new GameInstaller().Install(game.Services);
        game.Services.Bind<AudioSystem>();
        game.Services.Bind<Screens>();
        game.Services.Bind<WaitingSign>();
        game.Services.Bind<SpinnerView>().From(all => all.Get<WaitingSign>().View);
        game.Services.Bind<BeaconSystemSettings>();
        game.Services.Bind(new StoryDoorSettings(nameof(OpeningFilm)));
        Languages.Install(game);
        Transitions.Install(game);
        new ScreenOrientationInstaller(new ScreenOrientationSettings()).Install(game.Services);
        new AccessibilityInstaller(new AccessibilitySettings()).Install(game.Services);
        SoundEvents.AddTo(game.Content);
        Grounds.AddTo(game.Content);
        ChessFigures.AddTo(game.Content);
        BoardThings.AddTo(game.Content);
        BoardWays.AddTo(game.Content);
        Lessons.AddTo(game.Content);
        Belongings.AddTo(game.Content);
        Worlds.Install(game.Content, game.Services);
        Traders.AddTo(game.Content);
        BoardRules.AddTo(game.Content);
        BattleThings.AddTo(game.Content);
        BeachThings.AddTo(game.Content);
        MeadowThings.AddTo(game.Content);
        CastleThings.AddTo(game.Content);
        SnowThings.AddTo(game.Content);
        // After those of the chapters, which can have one of their own.
        EveryLandscape.AddTo(game.Content);
        ParentsFilm.AddTo(game.Content);
        game.Scenes.Home.Add(new Thing("Crash sign", new CrashNotification()));
        game.Scenes.Home.Add(new Thing("Unsaved visit", new UnsavedVisit()));
        game.Content.AddScenes(typeof(AllContent).Assembly);
    }
}
