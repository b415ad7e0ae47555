using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Who does not wait for something was promised that it is done.</summary>
public sealed class LateNewsTests
{
    /// <summary>The game may have ended meanwhile, or even before anything was known. Whoever comes after that one has nothing to do with it.</summary>
    [Theory]
    [InlineData("refused", true)]
    [InlineData("silent", true)]
    [InlineData("done", false)]
    public void TheNextGrownUpHearsWhatHasNotWorked(string answer, bool isBad)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        Assert.Equal([false, isBad, false], Enumerable.Range(0, 3).Select(day =>
        {
            using var game = new TestGame(folder, AllContent.Install);
            game.Load(nameof(Title));
            var screens = game.Game.Services.Get<Screens>();
            if (day == 0)
            {
                game.Do(() => screens.Begin(async attempt =>
                {
                    attempt.Commit("late-child", "Tim");
                    await Until(() => answer != "silent");
                    if (answer == "refused") throw new WebRequestException(WebFailure.Protocol, 422, "No.");
                }).GiveUp());
                game.Wait(0.2);
                return false;
            }
            game.Do(() => _ = screens.Ask(new YearOfBirthGate()));
            game.Wait(1);
            foreach (var digit in "1985") game.Press(Key.Digit0 + (digit - '0'));
            game.Wait(1.5);
            var isTold = game.Game.Scenes.All<Label>().Any(label => label.Text == "Tim could not be added.");
            if (isTold) game.Tap("Pebblecap.Ok");
            game.Wait(1);
            Assert.Empty(screens.Open);
            return isTold;
        }));
        Directory.Delete(folder, true);
    }
}
