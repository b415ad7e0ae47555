using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>The ways of grown-ups to the children of the family and to what can be changed. All lead through a gate.</summary>
public sealed class ParentsNavigator(NavigationLock ways, Game game, SceneSystem scenes, ParentGate gate, LoginMenu menu, BackendSettings backend,
    ProfileDialogs dialogs, IProfileManager children, PlayLauncher play, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>From where a parent went to the settings.</summary>
    private string origin = PrePlaySync.Title;

    /// <summary>Whether a grown-up comes through the gate just now, who finds more on the next screen than a child.</summary>
    public bool IsGrownUp { get; private set; }

    /// <summary>The children and their account. A parent without an account is asked whether there shall be one.</summary>
    public Task GoToParents() => ways.Go(async () =>
    {
        analytics.LogEvent("Reach In-game Parent Gate Screen");
        if (!await gate.AskYearOfBirth()) return;
        if (backend.HasAccounts && !menu.HasAccount) await menu.Open();
        analytics.LogEvent("Reach Profile Screen");
        await ShowChildren();
    });

    /// <summary>Adds a child, which then plays at once, unless the maker wants the family to choose.</summary>
    public Task AddChild() => ways.Go(async () =>
    {
        if (await dialogs.Add("profile menu") is not { } child) return;
        analytics.LogEvent("Create Profile");
        if (!settings.LetsNewChildPlay) return;
        analytics.LogEvent("Choose Profile");
        await play.Enter(child.Id);
    });

    /// <summary>Behind the gate lie account, children and language. No child plays meanwhile.</summary>
    public Task GoToSettings() => ways.Go(async () =>
    {
        if (!await gate.AskYearOfBirth()) return;
        analytics.LogEvent("Open Settings");
        origin = game.Scenes.Active!.Name;
        await scenes.LoadScene(nameof(FamilySettings));
    });

    /// <summary>Back to where the parent came from, with the child who plays now.</summary>
    public Task LeaveSettings() => ways.Go(async () =>
    {
        await play.FindWhoPlays();
        await scenes.LoadScene(origin);
    });

    /// <summary>A parent who has just logged in sees the children, or the game of an only child. It is part of a way.</summary>
    internal async Task ShowAfterLogin()
    {
        if (children.Count < 2) await play.FindWhoPlays();
        if (children.Count > 1) await ShowChildren();
        else await scenes.LoadScene(PrePlaySync.Title);
    }

    private async Task ShowChildren()
    {
        IsGrownUp = true;
        try
        {
            await scenes.LoadScene(nameof(WhoPlays));
        }
        finally
        {
            IsGrownUp = false;
        }
    }
}
