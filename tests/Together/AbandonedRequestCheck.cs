using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>
/// Cancels a slow request to a service and checks that it then either succeeds completely or changes nothing: this computer and the
/// service must never disagree.
/// </summary>
/// <param name="faultInjection">Fault injection of the services.</param>
/// <param name="isDone">Whether the service has already executed the request and only its answer is late. Otherwise the request has not
/// arrived yet.</param>
internal sealed class AbandonedRequestCheck(FaultInjection faultInjection, bool isDone)
{
    /// <summary>
    /// Starts a request, stops waiting for it as soon as the game offers that, and checks that game and service agree afterwards.
    /// </summary>
    /// <param name="game">Game in which the user waits.</param>
    /// <param name="begin">Starts the request.</param>
    /// <param name="here">State on this computer.</param>
    /// <param name="there">State at the service.</param>
    /// <param name="prepare">Changes something else before the request.</param>
    /// <returns>True if the button offered to cancel, and the request was cancelled; false if it offered not to wait, and the request was
    /// executed.</returns>
    public bool Expect(TestGame game, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there, Action? prepare = null)
    {
        var (before, isCancelled) = (Array.Empty<string>(), false);
        Let(game, Begin, here, there, () =>
        {
            game.WaitForExternal(() => faultInjection.DelayedCount > 0 && IsWaiting(game), what: "a sign");
            // After a return from the browser, the game may wait a second time.
            for (var waits = 0; waits < 2 && IsWaiting(game); waits++)
            {
                game.Wait(5.1);
                game.Until(() => Says("Cancel") || Says("Don’t wait"), 5, "a way out");
                isCancelled = Says("Cancel");
                Assert.NotEqual(isCancelled, Says("Don’t wait"));
                game.Press(Key.Escape);
                game.Wait(1.5);
            }
            Assert.False(IsWaiting(game));
        });
        Assert.Equal(isCancelled, before.SequenceEqual(here().Order()));
        return isCancelled;

        void Begin()
        {
            prepare?.Invoke();
            before = [.. here().Order()];
            begin();
        }

        bool Says(string word) => game.Game.Scenes.All<Button>().Any(button => button.Text == word);
    }

    /// <summary>
    /// Like <see cref="Expect"/>, for a request in the background, during which the game must not show that it is waiting.
    /// </summary>
    public void ExpectInBackground(TestGame game, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there) =>
        Let(game, begin, here, there, () =>
        {
            game.WaitForExternal(() => faultInjection.DelayedCount > 0, what: "a question to a service");
            Assert.False(IsWaiting(game));
        });

    private static bool IsWaiting(TestGame game) => game.Game.Services.Get<SpinnerView>().Visible
        || game.Game.Services.Get<Screens>().Open.Any(sheet => sheet is Question { IsWaiting: true });

    private void Let(TestGame game, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there, Action wait)
    {
        var late = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        if (isDone) faultInjection.ResponseGate = late.Task;
        else faultInjection.RequestGate = late.Task;
        try
        {
            begin();
            wait();
        }
        finally
        {
            late.SetResult();
        }
        // Give the late answer time for all its effects.
        for (var i = 0; i < 50; i++)
        {
            Thread.Sleep(10);
            game.Step();
        }
        game.WaitForExternal(() => here().Order().SequenceEqual(there().Order()),
            what: $"the same here ({string.Join(", ", here())}) and there ({string.Join(", ", there())})");
    }
}
