using System.Diagnostics;
using Pawnhollow.Family;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A parent finds the learning path on the page of a child, and opens the game in which it begins.</summary>
public sealed class LearningPathTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Learning_path_opens_other_game_with_profile_link(int width, int height)
    {
        using var device = new FamilyTestDevice(fixture.Services, shape: new SKSizeI(width, height));
        device.LogIn("Eva Lind");
        // Any existing program will do, because it is not started.
        Directory.CreateDirectory(device.Accounts);
        File.WriteAllText(Path.Combine(device.Accounts, FamilyPrograms.FileName), $$$"""{"letterbrook":{"program":"{{{Environment.ProcessPath}}}"}}""");
        var started = new List<ProcessStartInfo>();
        device.Services.Get<FamilyPrograms>().Starter = start =>
        {
            started.Add(start);
            return true;
        };
        var child = device.Children.First();
        device.SelectProfile(child.Id);
        device.OpenSettings();
        device.Tap("my-kids");
        device.Tap($"child {child.Id}");
        device.Tap("learning-path");
        device.Game.SavePicture($"path/{width}-1");
        device.Game.Wait(1);
        device.Game.SavePicture($"path/{width}-2");
        device.Game.Wait(2);
        device.Game.SavePicture($"path/{width}-3");
        device.Tap("LearningPath.Go");
        Assert.Equal([$"letterbrook://?referrerApp=com.pawnhollow.game&referrerProfile={child.Id}&openLearningPath=true&userId={device.Login.CurrentUserId}"],
            Assert.Single(started).ArgumentList);
        device.Tap("LearningPath.Later");
        device.WaitFor("learning-path");
        device.Game.ExpectNoFailures();
    }
}
