namespace Pawnhollow;

/// <summary>Shows a banner with the title of a battle when it begins.</summary>
public sealed class BattleViewSystem : Component
{
    /// <summary>Seconds for which the banner is shown.</summary>
    private const double BannerTime = 2.4;

    [Inject] private readonly AudioSystem audio = null!;
    [Child] private BattleFlagView banner = null!;

    private Routine? bannerRoutine;

    public AudioEvent? AudioBattleIntro { get; init; }

    /// <summary>Localised title of this kind of battle.</summary>
    public string BattleText { get; set; } = "";

    /// <inheritdoc cref="BattleText"/>
    public string HuntText { get; set; } = "";

    /// <inheritdoc cref="BattleText"/>
    public string MatchText { get; set; } = "";

    /// <summary>Shows the banner with the title of this kind of battle, then rolls it up.</summary>
    public void DisplayBattleFlag(BattleMode battleMode)
    {
        banner.Title = battleMode switch
        {
            BattleMode.Hunt => HuntText,
            BattleMode.Match => MatchText,
            _ => BattleText,
        };
        audio.PlayAtCamera(AudioBattleIntro);
        bannerRoutine = Run(HangBanner);
    }

    /// <summary>Rolls up the banner early.</summary>
    public void HideBattleFlag()
    {
        bannerRoutine?.Stop();
        banner.AnimateVisible(false);
    }

    private async Task HangBanner()
    {
        banner.AnimateVisible(true);
        await Seconds(BannerTime);
        banner.AnimateVisible(false);
    }
}
