using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>The banner that drops when a battle begins: a cloth in the colours of both sides, with the title on a sheet of paper.</summary>
public static class BattleBanner
{
    /// <summary>Height of the title while it is on its paper, and while it is hidden above the window.</summary>
    private const float TitleDown = -76 / Units.PixelsPerUnit;
    private const float TitleUp = 114 / Units.PixelsPerUnit;

    /// <summary>Binds the <see cref="BattleViewSystem"/>. The scene must add its object.</summary>
    public static void Install(Container services) => services.Bind(Make().Get<BattleViewSystem>());

    private static GameObject Make() => new("Battle views", new BattleViewSystem
    {
        AudioBattleIntro = new AudioEvent("effects/battle")
        {
            AttenuateContext = true,
            AttenuateContextFactor = 0.4f,
            AttenuateContextDuration = 0.3,
        },
    }, new Localizer { { "BattleText", "Battle.Title" }, { "HuntText", "Battle.HuntTitle" }, { "MatchText", "Battle.MatchTitle" } })
    {
        new GameObject("Banner", new BattleFlagView { TitleWidth = 228 })
        {
            Cloth("battle/banner", 0),
            Cloth("battle/flag", 1),
            new GameObject("Title", new WorldText("", 44) { Layer = "UI", Order = 2 }, MoveTitle()) { Position = new Vector2(0, TitleUp) },
        },
    };

    private static GameObject Cloth(string drawing, int order) => new(drawing, new Puppet(drawing) { Layer = "UI", Order = order }, new Animator(
        new("Hidden", "hidden"),
        new("Show", "show") { On = "Show", Then = "Hanging" },
        new("Hanging", "idle"),
        new("Hide", "hide") { On = "Hide", Then = "Hidden" }));

    /// <summary>Moves the title together with its paper.</summary>
    private static Animator MoveTitle() => new(
        new AnimatorState("Hidden"),
        new("Show", new Clip(0.58f)
        {
            Y =
            [
                (0, TitleUp), (0.08f, TitleUp, Ease.Linear), (0.34f, TitleDown - 0.075f, Ease.QuadIn), (0.46f, TitleDown + 0.05f, Ease.QuadOut),
                (0.58f, TitleDown),
            ],
        })
        { On = "Show" },
        new("Hide", new Clip(0.26f) { Y = [(0, TitleDown), (0.06f, TitleDown - 0.06f, Ease.QuadOut), (0.26f, TitleUp, Ease.QuadIn)] })
        { On = "Hide", Then = "Hidden" });
}
