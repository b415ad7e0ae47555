using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A family starts the game for the first time, and plays at once.</summary>
public sealed class FirstStartTests
{
    [Fact]
    public void WithoutAnyServerAFamilyPlaysAndFindsEverythingAgain()
    {
        using var computer = new FamilyComputer();
        computer.Game.Save("family-1-splash");
        computer.WaitFor("play");
        computer.Game.Wait(1.5);
        computer.Game.Save("family-2-first-start");
        computer.BeginToPlay();
        var child = Assert.Single(computer.Children);
        Assert.Equal(("Little Star", true), (child.Nickname, Framework.Faces.Names.Contains(child.Family.EmoteId)));
        computer.Earn(3);
        computer.Restart();
        computer.WaitForScene("Title");
        // All are on the lawn already, as a moment before.
        computer.Game.Save("family-title-arrives");
        Assert.Equal((child.Id, child.Family.EmoteId, 3), (computer.Children.Current!.Id, computer.Children.Current.Family.EmoteId, computer.Progress.Status.Crowns));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>As happens when the power fails. Whoever plays without any server has nobody else who knows of it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhenTheDiskHasLostTheListOfChildrenTheyAreThereAllTheSame(bool isEmptied)
    {
        using var computer = new FamilyComputer();
        computer.PlayADay(crowns: 3);
        var child = computer.Children.Single();
        computer.Restart(() =>
        {
            var list = Path.Combine(computer.Game.Folder, "data", "app.json");
            if (isEmptied) File.WriteAllBytes(list, new byte[new FileInfo(list).Length]);
            else File.Delete(list);
        });
        computer.WaitForScene("Title");
        Assert.Equal((child.Id, child.Family.EmoteId, 3), (computer.Children.Current!.Id, computer.Children.Current.Family.EmoteId, computer.Progress.Status.Crowns));
    }

    /// <summary>Their names are gone with it. By its face each of them finds its game.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhenNoCopyOfTheListIsLeftEitherTheirFilesTellWhoIsHere(bool isEmptied)
    {
        using var computer = new FamilyComputer();
        computer.PlayADay(crowns: 3);
        var star = computer.Children.Single();
        var (liv, tim) = computer.Game.Play(async () => (await Make("Liv", "moose"), await Make("Tim", "sheep")));
        computer.Game.Load("WhoPlays");
        computer.LetPlay(liv.Id);
        computer.Earn(5);
        computer.Game.Play(() => computer.Services.Get<ProfileCare>().Delete(tim));
        computer.Restart(() =>
        {
            foreach (var list in Directory.GetFiles(Path.Combine(computer.Game.Folder, "data"), "app.json*"))
            {
                if (isEmptied) File.WriteAllBytes(list, new byte[new FileInfo(list).Length]);
                else File.Delete(list);
            }
        });
        computer.WaitForScene("IslandsOverview");
        Assert.Equal([(liv.Id, "moose", 5), (star.Id, star.Family.EmoteId, 3)], computer.Children.Select(child =>
            (child.Id, child.Family.EmoteId, computer.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns))));

        Task<IProfile> Make(string name, string face) => computer.Services.Get<ExpectedChildren>().Add(new ChildWish(name, 6, face));
    }

    /// <summary>These files are as 0.1.0 writes them. A name that is spelt otherwise one day would take the children of all families away.</summary>
    [Fact]
    public void WhatTheFirstReleaseHasStoredIsReadForEver()
    {
        using var computer = new FamilyComputer();
        computer.Restart(() =>
        {
            var data = Path.Combine(computer.Game.Folder, "data");
            Directory.Delete(data, true);
            Directory.CreateDirectory(data);
            File.WriteAllText(Path.Combine(data, "app.json"), """
                {"dataKeys":["Profiles.stub"],"dataValues":[{"$type":"ProfileManagerState","profiles":[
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
        computer.WaitForScene("IslandsOverview");
        Assert.Equal([("alone-1", "Little Star", "sheep"), ("alone-2", "Liv", "robot")],
            computer.Children.Select(child => (child.Id, child.Nickname, child.Family.EmoteId)));
        var liv = computer.Children.Current!;
        var status = computer.Services.Get<ProfileFiles>().Use(liv, file => file.Progress.Status);
        Assert.Equal(("alone-2", 3, true), (liv.Id, status.Crowns, status.AssistMode));
        computer.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData(720, 1280)]
    [InlineData(960, 720)]
    public void InEveryWindowAParentFindsTheChildren(int width, int height)
    {
        using var computer = new FamilyComputer(shape: new SkiaSharp.SKSizeI(width, height));
        computer.WaitForBloom();
        computer.Game.Wait(1);
        computer.Game.Save($"family-2-{width}");
        computer.PlayADay();
        computer.Tap("parents");
        computer.WaitFor("forget");
        computer.Game.Wait(1);
        computer.Game.Save($"family-8-{width}");
        computer.PassGate();
        computer.Tap("new child");
        computer.WaitFor("name");
        computer.Game.Game.Input.Type("Liv");
        computer.Tap("next");
        computer.Game.Wait(1.5);
        computer.Game.Save($"family-5-{width}");
        computer.Tap("next");
        computer.Tap("robot");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Load("WhoPlays");
        computer.Game.Wait(2.5);
        computer.Game.Save($"family-3-{width}");
        computer.Restart();
        computer.WaitForScene("IslandsOverview");
        Assert.Equal(["Little Star", "Liv"], computer.Children.Select(child => child.Nickname));
    }
}
