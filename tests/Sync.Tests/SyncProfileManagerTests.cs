using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Who is on a device, and who may decide that somebody leaves it.</summary>
public sealed class SyncProfileManagerTests : IDisposable
{
    private readonly InMemoryCloudFamily home = new();
    private readonly SyncTestDevice syncTestDevice;

    public SyncProfileManagerTests()
    {
        syncTestDevice = home.Open("one");
        home.Play(syncTestDevice, "nora", coins: 4);
    }

    private TestGame Game => home.Game;

    private byte[]? File => syncTestDevice.Folder.Read(StorageUtility.GetProfileSavePath("nora"));

    private bool IsHere => syncTestDevice.Profiles.Get("nora") is not null;

    public void Dispose() => home.Dispose();

    [Fact]
    public void ASilentServerRemovesNobody()
    {
        home.Children.IsDown = true;
        Assert.ThrowsAny<Exception>(() => Game.RunToEnd(() => syncTestDevice.Sync.Synchronize()));
        (home.Children.IsDown, home.Network.NetworkError) = (false, true);
        Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => syncTestDevice.Sync.Synchronize()));
        Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove(syncTestDevice.Profiles.Get("nora")!)));
        Assert.True(IsHere && File is not null);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
    }

    /// <summary>
    /// The list may be wrong, and then the storage knows nothing of the child either. Nothing is lost but the place in it, until it is right again.
    /// </summary>
    [Theory]
    [InlineData(HttpStatusCode.OK)]
    [InlineData(HttpStatusCode.Forbidden)]
    [InlineData(HttpStatusCode.NotFound)]
    [InlineData(HttpStatusCode.BadGateway)]
    public void WhomTheAccountNoLongerNamesGoesHereTooAndComesBackWithAll(HttpStatusCode storage)
    {
        syncTestDevice.Profiles.Get("nora")!.Keep(new ProfileEditTime { LastModified = "yesterday" });
        home.Children.Missing = "nora";
        home.Network.HttpStatusCode = storage;
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
        Assert.Equal((false, true), (IsHere, File is not null));
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        (home.Children.Missing, home.Network.HttpStatusCode) = ("", HttpStatusCode.OK);
        Game.Wait(0.1);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.Equal(4, syncTestDevice.Read("nora")?.Progression.Coins);
        Assert.Equal("yesterday", syncTestDevice.Profiles.Get("nora")!.Find<ProfileEditTime>()?.LastModified);
    }

    /// <summary>An account that is asked again after thirty days knows best. Nobody else does, however long a summer is.</summary>
    /// <param name="isUnnamed">Whether the account does not name the child.</param>
    /// <param name="isKept">Whether all that it has is still here at the end.</param>
    /// <param name="days">How many days pass before the account is asked again, each time.</param>
    [Theory]
    [InlineData(true, true, 7, 7, 7, 7, 1)]
    [InlineData(true, false, 7, 7, 7, 7, 2)]
    [InlineData(false, true, 7, 7, 7, 7, 7)]
    // A clock was wrong, and is put right.
    [InlineData(true, true, 365)]
    [InlineData(true, true, -365, 365, 366)]
    public void WhatIsPutAsideIsDeletedWhenItsAccountStillDoesNotNameTheChild(bool isUnnamed, bool isKept, params int[] days)
    {
        var nora = syncTestDevice.Profiles.Get("nora")!;
        if (isUnnamed) home.Children.Missing = "nora";
        else syncTestDevice.Left.Archive(nora);
        if (isUnnamed) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        foreach (var some in days)
        {
            Game.TestTimeProvider.Advance(TimeSpan.FromDays(some));
            Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        }
        Assert.Equal((!isUnnamed, isKept), (IsHere, File is not null));
    }

    /// <summary>The child may be the one that has got lost on the way.</summary>
    [Fact]
    public void AListWithGapsLetsNobodyGo()
    {
        (home.Children.Missing, home.Children.HasGaps) = ("nora", true);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.True(IsHere);
        syncTestDevice.Left.Archive(syncTestDevice.Profiles.Get("nora")!);
        for (var week = 0; week < 6; week++)
        {
            Game.TestTimeProvider.Advance(TimeSpan.FromDays(7));
            Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        }
        Assert.NotNull(File);
    }

    /// <summary>Nobody can ask its own account, neither whether that has all of it nor whether it may be deleted.</summary>
    [Fact]
    public void AChildOfAnotherAccountTakesNothingAlong()
    {
        home.Children.Account = "grandmother";
        Assert.Throws<LoginAccessException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(syncTestDevice.Profiles.Get("nora")!)));
        Assert.True(IsHere);
        home.IsSignedIn = false;
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove(syncTestDevice.Profiles.Get("nora")!));
        Assert.Equal((false, true), (IsHere, File is not null));
        syncTestDevice.Left.Restore("eva");
        Assert.True(IsHere);
    }

    /// <summary>
    /// Its parent does not wait for the answer. Only a refusal brings the child back; whatever else goes wrong, the account hears of it later, but never
    /// with the login of another one. The server of the logins refuses one that has ended, and says nothing about the child.
    /// </summary>
    [Theory]
    [InlineData(WebFailure.Protocol, 400, false, true)]
    [InlineData(WebFailure.Protocol, 403, true)]
    [InlineData(WebFailure.DataProcessing, 403, false)]
    [InlineData(WebFailure.Protocol, 500, false)]
    [InlineData(WebFailure.Connection, 0, false)]
    public void WhoWasDeletedStaysAwayUntilTheAccountHasTakenIt(WebFailure failure, int status, bool isRefused, bool isLogin = false)
    {
        var refusal = new WebRequestException(failure, status, "No.");
        home.Children.Refusal = isLogin ? new OAuthException("The login has ended.", refusal) { Error = "invalid_grant" } : refusal;
        Game.RunOnMainThread(() => syncTestDevice.Screens.Begin(pendingOperation => syncTestDevice.Sync.SynchronizedDelete(syncTestDevice.Profiles.Get("nora")!, pendingOperation)).StopWaiting());
        Assert.False(IsHere);
        Game.Wait(0.5);
        Assert.Equal(isRefused, IsHere);
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        (home.Children.Refusal, home.Children.Account) = (null, "grandmother");
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
        Game.Wait(0.5);
        Assert.Contains(Game.RunToEnd(() => home.Children.GetProfiles()), child => child.Id == "nora");
        home.Children.Account = "eva";
        syncTestDevice.Left.Restore("eva");
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Game.Wait(0.5);
        Assert.Equal((isRefused, isRefused), (IsHere, File is not null));
        Assert.Equal(isRefused, Game.RunToEnd(() => home.Children.GetProfiles()).Any(child => child.Id == "nora"));
    }

    /// <summary>The list was here before that, and names it.</summary>
    [Fact]
    public void WhoIsDeletedWhileASiblingLeavesDoesNotComeBack()
    {
        home.Children.Missing = "emil";
        home.Network.Delay = 0.5;
        syncTestDevice.Begin(() => syncTestDevice.Sync.Synchronize());
        Game.Wait(0.2);
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(syncTestDevice.Profiles.Get("nora")!));
        Game.Wait(5);
        Assert.Equal((false, null), (IsHere, syncTestDevice.Profiles.Get("emil")));
    }

    /// <summary>A screen may still look at the child that has left. What is kept in line with that one is seen nowhere.</summary>
    [Fact]
    public void WhoComesBackIsKeptInLineAnew()
    {
        var before = syncTestDevice.Profiles.Get("nora")!;
        syncTestDevice.Left.Archive(before);
        var late = Game.RunToEnd(() => Task.FromResult(syncTestDevice.Synchronizers.GetOrCreate(before)));
        syncTestDevice.Left.Restore("eva");
        Assert.NotSame(late, Game.RunToEnd(() => Task.FromResult(syncTestDevice.Synchronizers.GetOrCreate(before))));
    }

    [Fact]
    public void AnotherAccountHasNoSayInWhoIsHere()
    {
        home.Children.Missing = "nora";
        home.Children.Account = "grandmother";
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        // The list of the grandmother comes when the mother has signed in again.
        home.Children.Answering = () => home.Children.Account = "eva";
        Assert.ThrowsAny<OperationCanceledException>(() => Game.RunToEnd(() => syncTestDevice.Sync.Synchronize()));
        Assert.True(IsHere && File is not null);
    }

    /// <summary>A parent logs in while the account is still asked for a child whom he has added.</summary>
    [Fact]
    public void OfTwoWhoAskAtOnceBothHaveAnAnswer()
    {
        var failures = new List<Exception>();
        Game.RunToEnd(() => All(Ask(), Ask()));
        Assert.Empty(failures);

        Task Ask() => syncTestDevice.Sync.Synchronize(catchException: (_, failure) =>
        {
            failures.Add(failure);
            return true;
        });
    }

    /// <summary>On a slow line a list is older than what a parent has done since he came to the settings.</summary>
    [Fact]
    public void AnOldListUndoesNothingThatWasDoneSince()
    {
        home.Children.Answering = () =>
        {
            syncTestDevice.Profiles.Remove(syncTestDevice.Profiles.Get("nora")!);
            syncTestDevice.Profiles.Add(new Profile("bo", "Bo", new ProfileAccount { Id = "eva" }));
        };
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.Equal(["emil", "bo"], syncTestDevice.Profiles.Select(child => child.Id));
    }

    /// <summary>The mother's list is still being worked off when the grandmother signs in, whose storage knows none of these children.</summary>
    [Fact]
    public void ChildrenStayWithTheAccountWhoseListNamesThem()
    {
        home.Children.Missing = "emil";
        home.Network.Delay = 0.5;
        Task? late = null;
        Game.RunOnMainThread(() => late = syncTestDevice.Sync.Synchronize());
        Game.Wait(0.2);
        home.Children.Account = "grandmother";
        Game.Until(() => late!.IsCompleted);
        home.Children.Missing = "nora";
        home.Network.HttpStatusCode = HttpStatusCode.Forbidden;
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
        Assert.True(IsHere && File is not null);
    }

    [Fact]
    public void NobodyIsTakenOutOfAGame()
    {
        var nora = home.Begin(syncTestDevice, "nora");
        home.Children.Missing = "nora";
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.True(IsHere);
        Game.RunToEnd(nora.Quit);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.False(IsHere);
    }

    /// <summary>On a shared computer nothing of a pupil stays behind, but only when the cloud has all of it.</summary>
    [Fact]
    public void WhoLeavesADeviceFindsEverythingOnTheNextOne()
    {
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove(syncTestDevice.Profiles.Get("nora")!));
        Assert.True(!IsHere && File is null);
        Assert.Equal(4, home.Open("other").Read("nora")!.Progression.Coins);
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedAdd(new Profile("nora", "Nora")));
        Assert.Equal((true, 4), (IsHere, syncTestDevice.Read("nora")!.Progression.Coins));
    }

    /// <summary>Whoever had to sign in anew has children here who have played on meanwhile.</summary>
    [Fact]
    public void WhatWasFoundWhileNobodyWasSignedInIsSafeBeforeItGoesFromHere()
    {
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        home.IsSignedIn = false;
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(syncTestDevice.Profiles.Get("nora")!));
        home.IsSignedIn = true;
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove(syncTestDevice.Profiles.Get("nora")!));
        Assert.Null(File);
        Assert.Equal(4, home.Open("other").Read("nora")?.Progression.Coins);
    }

    /// <summary>A child without a cloud is always safe. One whose cloud is gone at the last moment is not.</summary>
    [Fact]
    public void WhatHasNotBeenSentStaysWhenSomebodySignsOutJustThen()
    {
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        home.Network.NetworkError = true;
        Task? leaving = null;
        Game.RunOnMainThread(() => leaving = syncTestDevice.Sync.SynchronizedRemove(syncTestDevice.Profiles.Get("nora")!));
        home.IsSignedIn = false;
        Game.Until(() => leaving!.IsCompleted);
        Assert.True(leaving!.IsFaulted && File is not null);
    }

    [Fact]
    public void AFullDeviceLeavesNoOrphansOnTheServer()
    {
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedCreate("Bo"));
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedCreate("Cleo"));
        Assert.Throws<ProfileException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedCreate("Dana")));
        Assert.Equal(4, Game.RunToEnd(() => home.Children.GetProfiles()).Count);
        var bo = syncTestDevice.Profiles.First(child => child.Nickname == "Bo");
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(bo));
        Assert.Equal(3, Game.RunToEnd(() => home.Children.GetProfiles()).Count);
        var failure = Assert.Throws<ArgumentException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(bo)));
        Assert.StartsWith($"Profile {bo} is unknown", failure.Message);
    }
}
