using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>Results of operations that continue after the user has stopped waiting for them.</summary>
public sealed class FailureNoticesTests
{
    /// <summary>
    /// The game may have been closed meanwhile, even before there was a result. A failure is shown once, to the next adult who uses the
    /// same account, and never to another family that shares the computer.
    /// </summary>
    /// <param name="answer">The result of the operation.</param>
    /// <param name="accounts">The account that is signed in on each day.</param>
    /// <param name="told">The day on which an adult is notified, or null.</param>
    [Theory]
    [InlineData("refused", "Lind Lind Lind", 1)]
    [InlineData("refused", "Lind Moe Lind", 2)]
    [InlineData("silent", "Lind Lind Lind", 1)]
    [InlineData("silent, and nobody has left it", "Lind Lind Lind", 1)]
    [InlineData("silent", "Lind Moe Lind", 2)]
    [InlineData("done", "Lind Lind Lind", null)]
    public void Failed_operation_is_reported_to_next_adult_of_account(string answer, string accounts, int? told)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        Assert.Equal(Enumerable.Range(0, 3).Select(day => day == told), accounts.Split(' ').Select((account, day) =>
        {
            using var game = new TestGame(folder, AllContent.Install);
            game.Load(nameof(Title));
            var screens = game.Game.Services.Get<Screens>();
            screens.Notices.Account = () => account;
            if (day == 0)
            {
                PendingOperation begun = null!;
                game.RunOnMainThread(() => begun = screens.Begin(async pendingOperation =>
                {
                    pendingOperation.Commit("late-child", "Tim");
                    await Until(() => !answer.StartsWith("silent", StringComparison.Ordinal));
                    if (answer == "refused") throw new WebRequestException(WebFailure.Protocol, 422, "No.");
                }));
                if (!answer.EndsWith("left it", StringComparison.Ordinal)) game.RunOnMainThread(begun.StopWaiting);
                game.Wait(0.2);
                return false;
            }
            game.RunOnMainThread(() => _ = screens.Ask(new YearOfBirthGate()));
            game.Wait(1);
            foreach (var digit in "1985") game.Press(Key.Digit0 + (digit - '0'));
            game.Wait(1.5);
            var isTold = game.Game.Scenes.All<Label>().Any(label => label.Text == game.Game.Services.Get<Texts>().Get("late-child", "Tim"));
            if (isTold) game.Tap("Pebblecap.Ok");
            game.Wait(1);
            Assert.Empty(screens.Open);
            return isTold;
        }));
        Directory.Delete(folder, true);
    }
}
