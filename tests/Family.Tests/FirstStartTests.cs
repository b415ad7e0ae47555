using Pawnhollow.Backend;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>A family starts the game for the first time and plays at once.</summary>
public sealed class FirstStartTests
{
    [Fact]
    public void First_start_without_servers_keeps_profile_after_restart()
    {
        using var device = new FamilyTestDevice();
        device.Game.SavePicture("family-1-splash");
        device.WaitFor("play");
        device.Game.Wait(1.5);
        device.Game.SavePicture("family-2-first-start");
        device.BeginToPlay();
        var child = Assert.Single(device.Children);
        Assert.Equal(("Little Star", true), (child.Nickname, Framework.Avatars.Names.Contains(child.Family.EmoteId)));
        device.Earn(3);
        device.Restart();
        device.WaitForScene("Title");
        // All characters are in place as soon as the title appears.
        device.Game.SavePicture("family-title-arrives");
        Assert.Equal((child.Id, child.Family.EmoteId, 3), (device.Children.Current!.Id, device.Children.Current.Family.EmoteId, device.Progress.Status.Crowns));
        device.Game.ExpectNoFailures();
    }

    [Fact]
    public void Parents_can_open_privacy_page_without_accounts()
    {
        using var device = new FamilyTestDevice(pages: new ServiceAddresses
        {
            Family = new FamilyAddresses { Pages = new FamilyPages { Privacy = "https://games.example/privacy" } },
        });
        device.WaitFor("privacy");
        Assert.Null(device.Game.Game.Input.Find("login"));
        device.PlayFirstSession();
        device.OpenSettings();
        device.WaitFor("privacy");
    }

    /// <summary>Simulates a power failure. Without a server, the list of children exists only here.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Lost_profile_list_is_restored_from_backup(bool isEmptied)
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 3);
        var child = device.Children.Single();
        device.Restart(() =>
        {
            var list = Path.Combine(device.Game.Folder, "data", "app.json");
            if (isEmptied) File.WriteAllBytes(list, new byte[new FileInfo(list).Length]);
            else File.Delete(list);
        });
        device.WaitForScene("Title");
        Assert.Equal((child.Id, child.Family.EmoteId, 3), (device.Children.Current!.Id, device.Children.Current.Family.EmoteId, device.Progress.Status.Crowns));
    }

    /// <summary>Names and avatars are lost with the list. The list shows the crowns, by which the children find their saves.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Profiles_are_restored_from_saves_without_profile_list(bool isEmptied)
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 3);
        var star = device.Children.Single();
        var (liv, tim) = (device.AddChild("Liv", "moose"), device.AddChild("Tim", "sheep"));
        device.Game.Load("WhoPlays");
        device.SelectProfile(liv.Id);
        device.Earn(5);
        device.Game.RunToEnd(() => device.Services.Get<FamilyProfileEditor>().Delete(tim));
        device.Restart(() =>
        {
            foreach (var list in Directory.GetFiles(Path.Combine(device.Game.Folder, "data"), "app.json*"))
            {
                if (isEmptied) File.WriteAllBytes(list, new byte[new FileInfo(list).Length]);
                else File.Delete(list);
            }
        });
        device.WaitForScene("IslandsOverview");
        Assert.Equal([(liv.Id, 5), (star.Id, 3)], device.Children.Select(child => (child.Id, device.Services.Get<Players>().Describe(child).Crowns ?? 0)));
    }

    /// <summary>
    /// These files are as version 0.1.0 writes them. If a stored name ever changed, all families would lose their children.
    /// </summary>
    [Fact]
    public void Data_of_first_release_is_still_readable()
    {
        using var device = new FamilyTestDevice();
        device.Restart(() =>
        {
            var data = Path.Combine(device.Game.Folder, "data");
            Directory.Delete(data, true);
            Directory.CreateDirectory(data);
            File.WriteAllText(Path.Combine(data, "app.json"), """
                {"dataKeys":["Profiles"],"dataValues":[{"$type":"ProfileManagerState","profiles":[
                {"data":[{"$type":"TivoroProfileMetadata","emoteId":"sheep","birthday":[]},{"$type":"UnsentChange"}],"id":"alone-1","nickname":"Little Star"},
                {"data":[{"$type":"TivoroProfileMetadata","emoteId":"robot","birthday":[]},{"$type":"UnsentChange"}],"id":"alone-2","nickname":"Liv"}],
                "current":"alone-2","capacity":0}]}
                """);
            File.WriteAllText(Path.Combine(data, "profile_alone-2.json"), """
                {"dataKeys":["Face","Status"],"dataValues":[{"$type":"StringWrapper","wrapped":"robot"},{"$type":"ProfileStatus","generation":0,"crowns":3,
                "cards":0,"outfits":0,"chessPieces":0,"coins":0,"collectables":0,"isFirstLaunch":false,"save":{"saveEntities":["stranger","{}"]},
                "currentOutfit":null,"assistMode":true,"playTime":100.0,"version":0}]}
                """);
        });
        device.WaitForScene("IslandsOverview");
        Assert.Equal([("alone-1", "Little Star", "sheep"), ("alone-2", "Liv", "robot")],
            device.Children.Select(child => (child.Id, child.Nickname, child.Family.EmoteId)));
        var liv = device.Children.Current!;
        var status = device.Services.Get<ProfileFiles>().Use(liv, file => file.Progress.Status);
        Assert.Equal(("alone-2", 3, true), (liv.Id, status.Crowns, status.AssistMode));
        device.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData(720, 1280)]
    [InlineData(960, 720)]
    public void Profile_screens_work_in_every_window_shape(int width, int height)
    {
        using var device = new FamilyTestDevice(shape: new SkiaSharp.SKSizeI(width, height));
        device.WaitUntilLoaded();
        device.Game.Wait(1);
        device.Game.SavePicture($"family-2-{width}");
        device.PlayFirstSession(crowns: 1);
        device.Tap("parents");
        device.WaitFor("forget");
        device.Game.Wait(1);
        device.Game.SavePicture($"family-8-{width}");
        device.PassGate();
        device.Tap("new child");
        device.WaitFor("name");
        device.Game.Game.Input.Type("Liv");
        device.Tap("next");
        device.Game.Wait(1.5);
        device.Game.SavePicture($"family-5-{width}");
        device.Tap("next");
        device.Tap("robot");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("WhoPlays");
        device.Game.Wait(2.5);
        device.Game.SavePicture($"family-3-{width}");
        device.Restart();
        device.WaitForScene("IslandsOverview");
        Assert.Equal(["Little Star", "Liv"], device.Children.Select(child => child.Nickname));
    }
}
