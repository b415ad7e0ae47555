namespace Pawnhollow;

/// <summary>Announces battles: a view that stays as long as one lasts, and a banner with its title.</summary>
public sealed class BattleViewSystem : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Child(Optional = true)] private BattleView? battleView = null;
    [Child(Optional = true)] private BattleFlagView? battleFlagView = null;

    private BattleMode currentBattleMode;
    private Routine? hanging;

    /// <summary>Seconds that the view takes to come or go.</summary>
    public double BattleAnimationDuration { get; init; } = 0.5;

    /// <summary>Seconds for which the banner hangs there.</summary>
    public double BattleFlagAnimationDuration { get; init; } = 3;

    /// <summary>Seconds from the announcement until the banner drops.</summary>
    public double BattleFlagDelay { get; init; } = 0.5;

    /// <summary>
    /// Whether a battle goes on only when the banner has rolled up again. Otherwise it hangs there while the pieces come.
    /// </summary>
    public bool WaitsForBanner { get; init; } = true;

    public AudioEvent? AudioBattleIntro { get; init; }

    /// <summary>The titles, in the language of the child.</summary>
    public string BattleText
    {
        get;
        set
        {
            field = value;
            UpdateBattleFlagTitleText();
        }
    } = "";

    /// <inheritdoc cref="BattleText"/>
    public string HuntText
    {
        get;
        set
        {
            field = value;
            UpdateBattleFlagTitleText();
        }
    } = "";

    /// <inheritdoc cref="BattleText"/>
    public string MatchText
    {
        get;
        set
        {
            field = value;
            UpdateBattleFlagTitleText();
        }
    } = "";

    /// <summary>A battle begins or ends.</summary>
    public async Task DisplayBattle(bool visible)
    {
        battleView?.AnimateVisible(visible);
        await Seconds(BattleAnimationDuration);
    }

    /// <summary>The banner drops, says what this is, and rolls up again.</summary>
    public async Task DisplayBattleFlag(BattleMode battleMode)
    {
        currentBattleMode = battleMode;
        UpdateBattleFlagTitleText();
        audio?.PlayAtCamera(AudioBattleIntro);
        hanging = Run(HangBanner);
        if (WaitsForBanner) await hanging.Completed();
    }

    /// <summary>Rolls the banner up before its time. One that has yet to drop never does.</summary>
    public void HideBattleFlag()
    {
        hanging?.Stop();
        battleFlagView?.AnimateVisible(false);
    }

    protected override void OnStarted() => UpdateBattleFlagTitleText();

    private async Task HangBanner()
    {
        await Seconds(BattleFlagDelay);
        battleFlagView?.AnimateVisible(true);
        await Seconds(BattleFlagAnimationDuration);
        battleFlagView?.AnimateVisible(false);
        await Seconds(0.5);
    }

    private void UpdateBattleFlagTitleText()
    {
        if (battleFlagView is null) return;
        battleFlagView.Title = currentBattleMode switch
        {
            BattleMode.Battle => BattleText,
            BattleMode.Hunt => HuntText,
            BattleMode.Match => MatchText,
            _ => "",
        };
    }
}
