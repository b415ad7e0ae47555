using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

public sealed class OutboxTests
{
    /// <summary>The service that owns the outbox ends while a message is on its way and another one waits.</summary>
    [Fact]
    public void Outbox_sends_nothing_after_its_owner_has_ended()
    {
        using var game = new TestGame();
        var sent = new List<string>();
        game.RunOnMainThread(() =>
        {
            var routineScope = game.Game.Services.Get<RoutineScope>();
            var outbox = new Outbox<string>("letters.json", letter =>
            {
                sent.Add(letter);
                return RealSeconds(1).AsTask();
            }, game.Game, routineScope);
            outbox.Add("first");
            outbox.Add("second");
            routineScope.Dispose();
        });
        Assert.Equal(["first"], sent);
        game.ExpectNoFailures();
    }
}
