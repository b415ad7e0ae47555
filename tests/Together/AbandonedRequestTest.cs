using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>
/// A service takes its time, and a user does not wait for it. What was going on then ends whole or not at all: this computer and the service
/// never disagree about it.
/// </summary>
/// <param name="faultInjection">Of the services.</param>
/// <param name="isDone">Whether the service has done it already and only its answer is late. Otherwise it has not heard of it yet.</param>
internal sealed class AbandonedRequestTest(FaultInjection faultInjection, bool isDone)
{
    /// <param name="game">Where the user waits.</param>
    /// <param name="begin">Asks the service.</param>
    /// <param name="here">What this computer knows.</param>
    /// <param name="there">What the service knows.</param>
    /// <param name="prepare">Changes something else before.</param>
    /// <returns>Whether the button said that it cancels, and has. Otherwise it said that one need not wait, and it was done.</returns>
    public bool Expect(TestGame game, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there, Action? prepare = null)
    {
        var (before, isCancelled) = (Array.Empty<string>(), false);
        Let(game, Begin, here, there, () =>
        {
            game.WaitForExternal(() => faultInjection.Waiting > 0 && IsWaiting(game), what: "a sign");
            // Who comes back from the browser just then begins to wait anew.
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

    /// <summary>The same for what is done behind the game, while the user goes on.</summary>
    public void ExpectUnseen(TestGame game, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there) =>
        Let(game, begin, here, there, () =>
        {
            game.WaitForExternal(() => faultInjection.Waiting > 0, what: "a question to a service");
            Assert.False(IsWaiting(game));
        });

    private static bool IsWaiting(TestGame game) => game.Game.Services.Get<SpinnerView>().Visible
        || game.Game.Services.Get<Screens>().Open.Any(sheet => sheet is Question { IsWaiting: true });

    private void Let(TestGame game, Action begin, Func<IEnumerable<string>> here, Func<IEnumerable<string>> there, Action wait)
    {
        var late = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        if (isDone) faultInjection.Silence = late.Task;
        else faultInjection.Gate = late.Task;
        try
        {
            begin();
            wait();
        }
        finally
        {
            late.SetResult();
        }
        // Whatever the late answer does, it has done by then.
        for (var i = 0; i < 50; i++)
        {
            Thread.Sleep(10);
            game.Step();
        }
        game.WaitForExternal(() => here().Order().SequenceEqual(there().Order()),
            what: $"the same here ({string.Join(", ", here())}) and there ({string.Join(", ", there())})");
    }
}
