/*
 * Brings the family's account and profiles up to date during the launch, one awaited step after
 * another. Run reports each state through its callback and hands the work to a local function that
 * contains failures, so a later step can meet a login that an earlier one failed to establish.
 */
namespace Pawnhollow.Family;

/// <summary>Runs the steps of the launch in their order. If one fails, it is logged, and the next one begins.</summary>
public sealed class LaunchSteps(LaunchLogin launch, FamilyLoginAccessController login, AccountProfiles account, ChildrenOnlyHere onlyHere,
    OrphanedSaves saves, FamilyTesters testers, LaunchQuestions questions, BackendSettings backend, Log log)
{
    /// <param name="begun">Called when a step begins.</param>
    public async Task Run(Action<LaunchState> begun)
    {
        // These two calls run outside RunStep, so an exception here ends Run before a step begins.
        launch.Begin();
        await testers.RunFirst();
        await RunStep(LaunchState.AddMissingProfiles, AddMissingProfiles);
        await RunStep(LaunchState.VerifyLogin, launch.Verify);
        await RunStep(LaunchState.VerifyToken, launch.VerifyToken);
        await RunStep(LaunchState.FetchProfiles, FetchProfiles);
        // Reached even if each step has failed, but not after a cancellation, which RunStep lets
        // through.
        begun(LaunchState.ReadyToLaunchApp);

        async Task RunStep(LaunchState state, Func<Task> step)
        {
            begun(state);
            try
            {
                await step();
            }
            catch (ServiceException exception)
            {
                log.Info($"The launch step {state} failed. The next launch tries again: {exception.Message} {exception.GetBaseException().Message}");
            }
            catch (Exception exception) when (exception is not OperationCanceledException)
            {
                log.Error(exception, $"The launch step {state} failed. The game begins without it");
            }
        }
    }

    private Task AddMissingProfiles()
    {
        // Runs synchronously, yet an exception still reaches the handlers, because RunStep calls
        // the step inside its try.
        saves.Find();
        return Task.CompletedTask;
    }

    private async Task FetchProfiles()
    {
        if (!login.LoggedIn || !backend.HasAccounts) return;
        await launch.Refresh();
        // Checked again because the login may have changed during the refresh.
        if (!login.LoggedIn) return;
        if ((await account.Fetch()).IsOutdated) await questions.Ask(new Question("cloudstorage_outdated_client_popup_message"));
        if (launch.HasNewParent) await onlyHere.Ask(async question => await questions.Ask(question));
    }
}
