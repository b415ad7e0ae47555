/*
 * Checks what synchronization does when the access token has expired: renew it, fail for the
 * moment, or stop until the next login. CloudLogin signs a person in at the local servers and can
 * age the token, and ByteSynchronizer moves a few bytes through the storage opened with it.
 * Storages from one CloudLogin share its Token, so a refusal found through one of them counts for
 * the others. Faults are set on the shared fixture and are reset within the test.
 */
using Pawnhollow.Backend;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>An expired login is renewed in the background. Only one that was rejected stays unused until the user logs in again.</summary>
public sealed class CloudTokenTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Expired_token_is_renewed_before_synchronization(bool isSchool)
    {
        using var login = new CloudLogin(fixture.Services, isSchool ? "Noah" : "Eva Lind", isSchool);
        var storage = isSchool ? login.School("pupil-noah", isOld: false) : login.Family();
        var synchronizer = new ByteSynchronizer(login.Game, storage, isSchool ? "app" : "child-emil/app") { Local = [1] };
        Assert.Equal(SynchronizationState.Synchronized, synchronizer.Synchronize());
        login.ExpireAccessToken();
        // With nothing left locally, the bytes can only come back from the cloud. Finding [1]
        // again shows that the expired token was renewed and then used.
        synchronizer.Local = null;
        Assert.Equal(SynchronizationState.Synchronized, synchronizer.Synchronize());
        Assert.Equal([1], synchronizer.Local);
    }

    [Fact]
    public void Rejected_login_sends_no_requests_until_next_login()
    {
        using var login = new CloudLogin(fixture.Services, "Eva Lind");
        var synchronizer = new ByteSynchronizer(login.Game, login.Family(), "child-nora/app") { Local = [1] };
        var token = login.Controller.AuthorizationToken!;
        login.ExpireAccessToken();
        fixture.Services.FaultInjection.FaultMode = FaultMode.ServerError;
        Assert.Equal(SynchronizationState.Faulted, synchronizer.Synchronize());
        // A server error says nothing about the login itself, so it must not count as a refusal.
        Assert.False(login.Token.IsRefused);
        fixture.ResetFaults();
        // Now the server works but the refresh token is wrong, which makes the refusal final.
        token.RefreshToken = "worthless too";
        login.Game.Wait(16);
        Assert.Equal(SynchronizationState.Faulted, synchronizer.Synchronize());
        // Refused does not mean logged out: the controller still reports a login, so LoggedIn
        // alone doesn't tell whether the cloud can be used.
        Assert.True(login.Token.IsRefused && login.Controller.LoggedIn);
        // No more requests are sent.
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        synchronizer.Synchronize();
        // A request sent now would run into the dropped connection. The cause is a
        // LoginAccessException instead, so the refusal was noticed beforehand.
        Assert.NotNull(SynchronizationException.CauseOf<LoginAccessException>(synchronizer.Fault));
        fixture.ResetFaults();
        // The browser from CloudLogin is still in place, so the same person signs in again. The
        // synchronizer then works without being made anew.
        login.Game.RunToEnd(() => login.Controller.Login());
        Assert.Equal(SynchronizationState.Synchronized, synchronizer.Synchronize());
    }

    /// <summary>
    /// Another child's synchronisation has found that the login is rejected. New progress can't be uploaded, so it must not count as safe.
    /// </summary>
    [Fact]
    public void Rejected_login_is_reported_for_all_children()
    {
        using var login = new CloudLogin(fixture.Services, "Eva Lind");
        var nora = new ByteSynchronizer(login.Game, login.Family(), "child-nora/app") { Local = [1] };
        var emil = new ByteSynchronizer(login.Game, login.Family(), "child-emil/app") { Local = [1] };
        Assert.Equal(SynchronizationState.Synchronized, nora.Synchronize());
        login.ExpireAccessToken();
        login.Controller.AuthorizationToken!.RefreshToken = "worthless too";
        Assert.Equal(SynchronizationState.Faulted, emil.Synchronize());
        // Nora was synchronized before the refusal. Her new bytes have not been uploaded, so her
        // old result must not be reported again.
        nora.Local = [1, 2];
        Assert.Equal(SynchronizationState.Faulted, nora.Synchronize());
    }

    [Fact]
    public void Request_is_not_repeated_with_login_of_next_user()
    {
        using var login = new CloudLogin(fixture.Services, "Noah", isSchool: true);
        var asked = 0;
        // Mia signs in while Noah's request is still running, and only then does it fail with 401.
        // Repeating it would send his request with her token, so the exception has to come
        // through.
        Assert.Throws<BackendException>(() => login.Game.RunToEnd(() => login.Token.Ask<int>(async () =>
        {
            asked++;
            await login.SignIn("Mia");
            throw new BackendException(System.Net.HttpStatusCode.Unauthorized, "This login has ended.");
        })));
        // A repeated request would have made this 2.
        Assert.Equal(1, asked);
    }

    /// <summary>Synchronises some bytes with the cloud.</summary>
    private sealed class ByteSynchronizer(TestGame game, ICloudStorageServiceWithRefreshableToken storage, string folder)
        : CloudStorageSynchronizer(storage, game.Game.Services.Create<SynchronizerServices>())
    {
        public byte[]? Local { get; set; }

        /// <summary>
        /// The initializer runs once, so the path stays the same for the life of a synchronizer,
        /// while two of them in one folder never meet. With "=&gt;" each access would give a new
        /// path, and nothing would be found again.
        /// </summary>
        protected override string RemoteResourcePath { get; } = $"{folder}/{Guid.NewGuid()}";

        /// <summary>
        /// The cast picks the asynchronous method of the base class, which this one hides by its
        /// name.
        /// </summary>
        public SynchronizationState Synchronize() => game.RunToEnd(() => ((ISynchronizer)this).Synchronize());

        /// <summary>
        /// Null stands for having nothing locally. Otherwise the commit is stamped with the present
        /// time at each call, so the local bytes look freshly changed.
        /// </summary>
        protected override Task<ICommit?> GetLocal() => Task.FromResult<ICommit?>(Local is null ? null : new Commit(Local,
            new Dictionary<string, string> { [MetadataField.LastModified] = CloudStorageUtility.SerializeDateTime(DateTime.UtcNow) }));

        protected override Task<bool> SetLocal(ICommit commit)
        {
            Local = commit.Data;
            return Task.FromResult(false);
        }
    }
}
