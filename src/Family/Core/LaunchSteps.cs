namespace Pawnhollow.Family;

/// <summary>What is done at each start, one after the other. A step that fails is logged, and the next one begins.</summary>
public sealed class LaunchSteps(LaunchLogin launch, FamilyLoginAccessController login, AccountProfiles account, OrphanedSaves saves,
    FamilyTesters testers, LaunchQuestions questions, BackendSettings backend, Log log)
{
    /// <summary>Goes through all steps.</summary>
    /// <param name="begun">Hears of each step when it begins.</param>
    public async Task Run(Action<LaunchState> begun)
    {
        launch.Begin();
        await testers.HearFirst();
        await Do(LaunchState.ApplyPatchesAndFixes, FindForgotten);
        await Do(LaunchState.VerifyLogin, launch.Verify);
        await Do(LaunchState.VerifyToken, launch.VerifyToken);
        await Do(LaunchState.RefreshLoginAndOnboarding, FetchChildren);
        begun(LaunchState.ReadyToLaunchApp);

        async Task Do(LaunchState state, Func<Task> step)
        {
            begun(state);
            try
            {
                await step();
            }
            catch (ServiceException exception)
            {
                log.Info($"{state} has to wait: {exception.Message} {exception.GetBaseException().Message}");
            }
            catch (Exception exception) when (exception is not OperationCanceledException)
            {
                log.Error(exception, $"{state}, without which the game begins");
            }
        }
    }

    private Task FindForgotten()
    {
        saves.Find();
        return Task.CompletedTask;
    }

    private async Task FetchChildren()
    {
        if (!login.LoggedIn || !backend.HasAccounts) return;
        await launch.Refresh();
        if (!login.LoggedIn) return;
        await account.Fetch();
        if (account.IsOutdated) await questions.Ask(new Question("cloudstorage_outdated_client_popup_message"));
    }
}
