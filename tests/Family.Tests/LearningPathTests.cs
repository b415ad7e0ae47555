using System.Diagnostics;
using Pawnhollow.Family;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A parent finds the learning path on the page of a child, and goes to the game in which it begins.</summary>
public sealed class LearningPathTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void TheOtherGameHearsWhoComes(int width, int height)
    {
        using var computer = new FamilyComputer(fixture.Services, shape: new SKSizeI(width, height));
        computer.LogIn("Eva Lind");
        // Any program that is there will do, since nobody starts it.
        Directory.CreateDirectory(computer.Accounts);
        File.WriteAllText(Path.Combine(computer.Accounts, FamilyPrograms.FileName), $$$"""{"letterbrook":{"program":"{{{Environment.ProcessPath}}}"}}""");
        var started = new List<ProcessStartInfo>();
        computer.Services.Get<FamilyPrograms>().Starter = start =>
        {
            started.Add(start);
            return true;
        };
        var child = computer.Children.First();
        computer.LetPlay(child.Id);
        computer.OpenSettings();
        computer.Tap("my-kids");
        computer.Tap($"child {child.Id}");
        computer.Tap("learning-path");
        computer.Game.Save($"path/{width}-1");
        computer.Game.Wait(1);
        computer.Game.Save($"path/{width}-2");
        computer.Game.Wait(2);
        computer.Game.Save($"path/{width}-3");
        computer.Tap("learning_path_go");
        Assert.Equal([$"letterbrook://?referrerApp=com.pawnhollow.game&referrerProfile={child.Id}&openLearningPath=true&userId={computer.Login.CurrentUserId}"],
            Assert.Single(started).ArgumentList);
        computer.Tap("learning_path_later");
        computer.WaitFor("learning-path");
        computer.Game.ExpectNoFailures();
    }
}
