using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Shows the battle view for the duration of a battle, and a banner with its title when it begins.</summary>
public sealed class BattleViewSystem : Component, ILocalizerCallbackReceiver
{
    /// <summary>Seconds in which the banner rolls up.</summary>
    private const double RollUpTime = 0.5;

    [Inject] private readonly AudioSystem audio = null!;
    [Child(Optional = true)] private BattleView? battleView = null;
    [Child] private BattleFlagView banner = null!;

    private BattleMode currentBattleMode;
    private Routine? bannerRoutine;

    /// <summary>Seconds in which the battle view appears or disappears.</summary>
    public double BattleAnimationDuration { get; init; } = 0.2;

    /// <summary>Seconds for which the banner is shown.</summary>
    public double BattleFlagAnimationDuration { get; init; } = 2.4;

    /// <summary>Seconds from the intro sound until the banner drops.</summary>
    public double BattleFlagDelay { get; init; }

    /// <summary>Whether a battle waits until the banner has rolled up. Otherwise the pieces arrive while it is shown.</summary>
    public bool WaitsForBanner { get; init; }

    public AudioEvent? AudioBattleIntro { get; init; }

    /// <summary>Localised title of this kind of battle.</summary>
    public string BattleText { get; set; } = "";

    /// <inheritdoc cref="BattleText"/>
    public string HuntText { get; set; } = "";

    /// <inheritdoc cref="BattleText"/>
    public string MatchText { get; set; } = "";

    /// <summary>Returns the localised title of a kind of battle.</summary>
    public string GetFlagTitle(BattleMode battleMode) => battleMode switch
    {
        BattleMode.Hunt => HuntText,
        BattleMode.Match => MatchText,
        _ => BattleText,
    };

    /// <summary>Shows or hides the battle view, and waits for its animation.</summary>
    public async Task DisplayBattle(bool visible)
    {
        battleView?.AnimateVisible(visible);
        await Seconds(BattleAnimationDuration);
    }

    /// <summary>Shows the banner with the title of this kind of battle, then rolls it up.</summary>
    public async Task DisplayBattleFlag(BattleMode battleMode)
    {
        currentBattleMode = battleMode;
        banner.Title = GetFlagTitle(battleMode);
        audio.PlayAtCamera(AudioBattleIntro);
        bannerRoutine = Run(HangBanner);
        if (WaitsForBanner) await bannerRoutine.Completed();
    }

    /// <summary>Rolls up the banner early, or cancels one that has not dropped yet.</summary>
    public void HideBattleFlag()
    {
        bannerRoutine?.Stop();
        banner.AnimateVisible(false);
    }

    public void OnAfterLocalize(Glocale locale, Localizer localizer) => banner.Title = GetFlagTitle(currentBattleMode);

    private async Task HangBanner()
    {
        await Seconds(BattleFlagDelay);
        banner.AnimateVisible(true);
        await Seconds(BattleFlagAnimationDuration);
        banner.AnimateVisible(false);
        await Seconds(RollUpTime);
    }
}
