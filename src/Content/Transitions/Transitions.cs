using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Defines the transitions between scenes, and which scenes use which one.</summary>
public static class Transitions
{
    /// <summary>Sort order in front of everything that a scene can show.</summary>
    private const int InFront = 1000;

    private static readonly string[] Blocks = [.. Enumerable.Range(1, 9).Select(number => $"interface/blocks#block-{number}")];

    private static readonly string[] Notes = [.. Enumerable.Range(1, 9).Select(number => $"effects/block-{number}")];

    private static readonly SceneSystemSettings Settings = new()
    {
        TransitionsEnabled = true,
        FallbackScene = nameof(Title),
        Transitions = new SceneTransitionSettings
        {
            FallbackTransition = new SceneTransition("blocks"),
            // The opening ends on the beach where the game begins, so a fade is enough.
            Transitions = [new(new SceneTransition("fade"), From: nameof(OpeningFilm))],
        },
    };

    /// <summary>By default, a scene uses the services of the current profile.</summary>
    private static readonly SceneContextSettings Contexts = new()
    {
        Scenes = [new(nameof(ProfileContext), ProfileContext.Contract)],
        FallbackParentContract = ProfileContext.Contract,
    };

    public static void Install(Game game)
    {
        var content = game.Content;
        content.Add<TransitionerTemplate>("fade", () => Screen("Fade", new ViewTransitioner(),
            new DimLayer { Colour = InterfaceColours.Cream }.Faded(0).With(new View { InvisibleOnStart = true }, new GroupViewAnimator { Duration = 0.3 })
                .Holding(new PrimaryButton(ring: 168, name: "not yet") { Locked = true }.At(Anchor.Middle))));
        content.Add<TransitionerTemplate>("blocks", () => Screen("Blocks", new BlockWallTransitioner(),
            new BlockWall(Blocks) { Sounds = Notes, Volume = 0.15f }));
        new SceneSystemInstaller(Settings).Install(game.Services);
        new SceneContextInstaller(Contexts).Install(game.Services);
    }

    private static MonoTransitioner Screen(string name, MonoTransitioner transitioner, params Element[] elements)
    {
        _ = new Canvas(name, InFront) { new InputBlocker() }.Holding(elements).With(transitioner);
        return transitioner;
    }
}
