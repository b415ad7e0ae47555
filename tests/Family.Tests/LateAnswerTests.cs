using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>A server that is slow answers when nobody waits any more, or for somebody who is no longer signed in.</summary>
public sealed class LateAnswerTests : IDisposable
{
    private readonly FamilyComputer computer = new();

    public void Dispose() => computer.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatComesForTheAccountBeforeDoesNotTouchTheNextOne(bool isRefused)
    {
        var server = new SlowServer { IsRefused = isRefused };
        var login = computer.Services.Create<FamilyLoginAccessController>(server, new Accounts());
        SignIn("ada");
        Task<IUserInfo>? late = null;
        computer.Game.Do(() => late = login.RefreshToken());
        SignIn("bo");
        Assert.Equal("bo anew", computer.Game.Play(async () =>
        {
            await login.RefreshToken();
            return login.AuthorizationToken!.AccessToken;
        }));
        server.HasTime = true;
        computer.Game.Until(() => late!.IsCompleted);
        Assert.Equal(("bo", "bo anew"), (login.CurrentUserId, login.AuthorizationToken?.AccessToken));

        void SignIn(string name) => computer.Game.Play(() => login.Login(_ => Task.FromResult(Give(name)), LoginWay.Browser));
    }

    /// <summary>Nobody looks at a screen on which nothing can be touched.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task WhoeverGivesUpTooLateSeesThatItGoesOn(bool isCommitted)
    {
        computer.WaitForBloom();
        var (hasTime, sign) = (false, computer.Services.Get<SpinnerView>());
        Task<(string? Result, Exception? Failure)>? answer = null;
        var waiting = new Question("login-browser-text") { Yes = "cancel", IsWaiting = true };
        computer.Game.Do(() => answer = computer.Services.Get<LoginQuestions>().WaitFor(waiting, async attempt =>
        {
            if (isCommitted) attempt.Commit();
            await Until(() => hasTime);
            return "signed in";
        }));
        if (isCommitted) computer.Game.Wait(1);
        else computer.Tap("cancel");
        Assert.Single(sign.Sources);
        hasTime = true;
        computer.Game.Until(() => answer!.IsCompleted);
        Assert.Equal(("signed in", null), await answer!);
        Assert.Empty(sign.Sources);
    }

    /// <summary>Escape reaches nobody else as long as the sign is there, and gives up when it has been there for long.</summary>
    [Fact]
    public void WhoWaitsForTheLoginBeforeIsNotCaught()
    {
        computer.PlayADay();
        computer.OpenSettings();
        computer.WaitFor("my-kids");
        computer.Game.Wait(1);
        computer.Game.Do(() =>
        {
            _ = computer.Login.Login(async _ =>
            {
                await Until(() => false);
                return Give("ada");
            }, LoginWay.Browser);
            _ = computer.Services.Get<Screens>().Open.Single().Run(() => computer.Services.Get<LoginMenu>().Open());
        });
        foreach (var (wait, isThere) in new[] { (1, true), (5, false) })
        {
            computer.Game.Wait(wait);
            Assert.Single(computer.Services.Get<SpinnerView>().Sources);
            computer.Game.Press(Engine.Key.Escape);
            computer.Game.Wait(1.5);
            Assert.Equal(isThere, computer.Services.Get<SpinnerView>().Visible);
            Assert.Single(computer.Services.Get<Screens>().Open);
        }
    }

    private static AuthorizationToken Give(string name) => new() { AccessToken = name, RefreshToken = name, ExpiresIn = 3600 };

    /// <summary>Takes its time for Ada alone.</summary>
    private sealed class SlowServer : IOAuthManager
    {
        public bool HasTime { get; set; }

        public bool IsRefused { get; init; }

        public OAuthSettings Settings { get; } = new();

        public string? Page => null;

        public async Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token)
        {
            var name = current.RefreshToken;
            if (name != "ada") return Give(name + " anew");
            await Until(() => HasTime, token);
            return IsRefused ? throw new OAuthException("It is gone") { Error = "invalid_grant" } : Give(name + " anew");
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
