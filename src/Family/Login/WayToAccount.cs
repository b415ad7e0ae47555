using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Finds out whether anything can be changed in an account, before a parent writes it all down.</summary>
public sealed class WayToAccount(InternetGate internet, NamelessAccount nameless, IProfileService service, WaitingSign waiting, Screens screens, Routines routines)
{
    /// <summary>Who has heard nothing after so many seconds may begin all the same.</summary>
    private const double Patience = 2;

    /// <summary>Makes an account without a name where there is none. When that does not work, the parent is told.</summary>
    public async Task<bool> IsOpen()
    {
        if (!await internet.EnsureInternetReachable()) return false;
        try
        {
            return await waiting.For(async attempt =>
            {
                await nameless.Expect(attempt);
                await Reach(attempt);
            });
        }
        catch (ServiceException exception)
        {
            await screens.Ask(Problem.Explain(exception));
            return false;
        }
    }

    private async Task Reach(CancellationToken token)
    {
        ServiceException? failure = null;
        var question = routines.Run(Ask);
        await Until(() => !question.IsRunning, Patience, token);
        if (failure is not null) throw failure;

        async Task Ask()
        {
            try
            {
                await service.GetProfiles(token);
            }
            catch (ServiceException exception) when (ServiceFaults.Of(exception) == ServiceFault.NoConnection)
            {
                failure = exception;
            }
            catch (ServiceException)
            {
                // The service has answered, if only with an error. Perhaps it takes a change all the same.
            }
        }
    }
}
