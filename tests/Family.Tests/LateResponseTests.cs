using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>Responses of a slow server that arrive when nothing waits for them any more, or another user is logged in.</summary>
public sealed class LateResponseTests : IDisposable
{
    private readonly FamilyTestDevice device = new();

    public void Dispose() => device.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_token_response_does_not_affect_next_account(bool isRefused)
    {
        var server = new SlowServer { IsRefused = isRefused };
        var login = device.Services.Create<FamilyLoginAccessController>(server, new Accounts());
        SignIn("ada");
        Task<IUserInfo>? late = null;
        device.Game.RunOnMainThread(() => late = login.RefreshToken());
        SignIn("bo");
        Assert.Equal("bo anew", device.Game.RunToEnd(async () =>
        {
            await login.RefreshToken();
            return login.AuthorizationToken!.AccessToken;
        }));
        server.HasTime = true;
        device.Game.Until(() => late!.IsCompleted);
        Assert.Equal(("bo", "bo anew"), (login.CurrentUserId, login.AuthorizationToken?.AccessToken));

        void SignIn(string name) => device.Game.RunToEnd(() => login.Login(_ => Task.FromResult(CreateToken(name)), LoginMethod.Browser));
    }

    /// <summary>
    /// An operation may go on after the user has cancelled it, or past the point where that is possible. Without a wait indicator, the
    /// screen would just ignore touches.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task LoginDialogs_show_spinner_while_operation_finishes(bool isCommitted)
    {
        device.WaitUntilLoaded();
        var (hasTime, spinner) = (false, device.Services.Get<SpinnerView>());
        Task<(string? Result, Exception? Failure)>? answer = null;
        var waiting = new Question("Login.Browser.Message") { Yes = "cancel", IsWaiting = true };
        device.Game.RunOnMainThread(() => answer = device.Services.Get<LoginDialogs>().WaitFor(waiting, async pendingOperation =>
        {
            if (isCommitted) pendingOperation.Commit();
            await Until(() => hasTime);
            return "signed in";
        }));
        if (isCommitted) device.Game.Wait(1);
        else device.Tap("cancel");
        Assert.Single(spinner.Sources);
        hasTime = true;
        device.Game.Until(() => answer!.IsCompleted);
        Assert.Equal(("signed in", null), await answer!);
        Assert.Empty(spinner.Sources);
    }

    /// <summary>While the wait indicator is shown, Escape reaches no other control. After a while it cancels the wait.</summary>
    [Fact]
    public void Escape_cancels_waiting_for_earlier_login()
    {
        device.PlayFirstSession();
        device.OpenSettings();
        device.WaitFor("my-kids");
        device.Game.Wait(1);
        device.Game.RunOnMainThread(() =>
        {
            _ = device.Login.Login(async _ =>
            {
                await Until(() => false);
                return CreateToken("ada");
            }, LoginMethod.Browser);
            _ = device.Services.Get<Screens>().Open.Single().Run(() => device.Services.Get<LoginMenu>().Open());
        });
        foreach (var (wait, isThere) in new[] { (1, true), (5, false) })
        {
            device.Game.Wait(wait);
            Assert.Single(device.Services.Get<SpinnerView>().Sources);
            device.Game.Press(Engine.Key.Escape);
            device.Game.Wait(1.5);
            Assert.Equal(isThere, device.Services.Get<SpinnerView>().Visible);
            Assert.Single(device.Services.Get<Screens>().Open);
        }
    }

    private static AuthorizationToken CreateToken(string name) => new() { AccessToken = name, RefreshToken = name, ExpiresIn = 3600 };

    /// <summary>Delays the new token of Ada, and responds at once to all other users.</summary>
    private sealed class SlowServer : IOAuthManager
    {
        public bool HasTime { get; set; }

        public bool IsRefused { get; init; }

        public OAuthSettings Settings { get; } = new();

        public string? Page => null;

        public async Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token)
        {
            var name = current.RefreshToken;
            if (name != "ada") return CreateToken(name + " anew");
            await Until(() => HasTime, token);
            return IsRefused ? throw new OAuthException("It is gone") { Error = "invalid_grant" } : CreateToken(name + " anew");
        }

        public Task RevokeToken(AuthorizationToken current, CancellationToken token) => Task.CompletedTask;

        public Task<AuthorizationToken> Authenticate(CancellationToken token) => throw new NotSupportedException();

        public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token) => throw new NotSupportedException();
    }

    private sealed class Accounts : IFamilyService
    {
        public Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token) =>
            Task.FromResult(new ServiceUser { Uuid = login.AccessToken, UserName = login.AccessToken });

        public Task<bool> UsernameAvailable(string userName, CancellationToken token) => Task.FromResult(true);

        public Task<AuthorizationToken> CreateStubUser(CancellationToken token) => throw new NotSupportedException();

        public Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token) => Task.CompletedTask;
    }
}
