using System.Buffers.Text;
using System.Net;
using System.Text;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>In-memory servers of the family: accounts, their children, and the storage of each.</summary>
internal sealed class InMemoryFamilyBackend : IFamilyBackend
{
    private readonly Dictionary<string, ServiceUser> people = [];
    private readonly List<(string Parent, IProfile Child)> children = [];
    private readonly CloudStorageStub storage = new();
    private readonly CloudNetworkStub network = new() { Delay = 0 };
    private readonly Dictionary<string, int> counts = [];
    private FamilyFault fault;
    private int responses;
    private int last;

    public InMemoryFamilyBackend()
    {
        foreach (var name in new[] { "Eva Lind", "Anna Home" }) people[name] = new ServiceUser { Uuid = name, Name = name, UserName = name };
    }

    public bool HasStoragePerGame => true;

    public IReadOnlyList<Action<Game>> Before => [game => game.Services.Bind(new ServiceAddresses
    {
        Family = new FamilyAddresses
        {
            Environment = "qa",
            Login = new OAuthSettings { AuthorizationEndpoint = "http://nowhere.test" },
            Milestones = "http://nowhere.test/milestones",
        },
    })];

    public IReadOnlyList<Action<Game>> After => [game =>
    {
        var services = game.Services;
        services.Unbind<IOAuthManager>();
        services.Unbind<IFamilyService>();
        services.Unbind<IProfileService>();
        services.Unbind<IChildrenCloud>();
        services.Bind(new Accounts(this)).As<IOAuthManager>().As<IFamilyService>();
        services.Bind<IProfileService>().From(all => new Children(this, all.Get<FamilyLoginAccessController>()));
        services.Bind<IChildrenCloud>().From(all => new Cloud(this, all));
    }];

    /// <param name="parent">Name of the parent, who has only one account. Another one of the same name ends with "#" and a number.</param>
    public Task<AuthorizationToken> SignIn(Game game, string parent, CancellationToken token)
    {
        people.TryAdd(parent, new ServiceUser { Uuid = parent, Name = parent, UserName = parent.Split('#')[0] });
        return Task.FromResult(IssueToken(parent));
    }

    /// <summary>Deletes an account with all its children, as its parent can do on the web page.</summary>
    public void Delete(string parent)
    {
        people.Remove(parent);
        children.RemoveAll(one => one.Parent == parent);
    }

    public void SetFault(FamilyFault fault)
    {
        (this.fault, responses) = (fault, 0);
        (network.NetworkError, network.HttpStatusCode) =
            (fault == FamilyFault.Down, fault == FamilyFault.NoStorage ? HttpStatusCode.InternalServerError : HttpStatusCode.OK);
    }

    public void Dispose()
    {
    }

    private AuthorizationToken IssueToken(string user)
    {
        var text = $"e30.{Base64Url.EncodeToString(Encoding.UTF8.GetBytes($"{{\"sub\":\"{user}\",\"n\":{++last}}}"))}.none";
        return new AuthorizationToken { AccessToken = text, IdToken = text, RefreshToken = text, DeviceSecret = "secret", ExpiresIn = 3600 };
    }

    private async Task<string> FindUser(string token)
    {
        await Frame();
        if (fault == FamilyFault.Down) throw new BackendNetworkException("The server does not respond.");
        return JwtTokenDecoder.ExtractUserIdFromToken(token) ?? "";
    }

    /// <summary>Returns the result of a request that is done, unless the response gets lost.</summary>
    private T Respond<T>(T result) =>
        fault == FamilyFault.LostResponses && responses++ % 2 == 0 ? throw new BackendNetworkException("The response got lost.") : result;

    private async Task<string> Renew(string token)
    {
        var user = "";
        try
        {
            user = token.Contains('.') ? await FindUser(token) : "";
        }
        catch (BackendNetworkException exception)
        {
            throw new OAuthException("The server does not respond.", exception);
        }
        return people.ContainsKey(user) ? user : throw new OAuthException("There is no such account any more.") { Error = "invalid_grant" };
    }

    private bool Owns(string parent, string path) => fault is not (FamilyFault.NoChildren or FamilyFault.Refusal)
        && children.Exists(one => one.Parent == parent && path.StartsWith(one.Child.Id + "/", StringComparison.Ordinal));

    private sealed class Accounts(InMemoryFamilyBackend backend) : IOAuthManager, IFamilyService
    {
        public OAuthSettings Settings { get; } = new();

        public string? Page => null;

        public Task<AuthorizationToken> Authenticate(CancellationToken token = default) => throw new NotSupportedException("There is no login page here.");

        public async Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default) =>
            backend.IssueToken(await backend.Renew(current.RefreshToken));

        public Task RevokeToken(AuthorizationToken current, CancellationToken token = default) => Task.CompletedTask;

        public async Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) =>
            backend.IssueToken(await backend.Renew(idToken));

        public async Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token = default) =>
            backend.people.GetValueOrDefault(await backend.FindUser(login.AccessToken))
                ?? throw new BackendException(HttpStatusCode.NotFound, "There is no such account.");

        public async Task<bool> UsernameAvailable(string userName, CancellationToken token = default)
        {
            await backend.FindUser("e30.e30.none");
            return backend.people.Values.All(user => user.UserName != userName);
        }

        public async Task<AuthorizationToken> CreateStubUser(CancellationToken token = default)
        {
            await backend.FindUser("e30.e30.none");
            var id = $"stub_user_{++backend.last}";
            backend.people[id] = new ServiceUser { Uuid = id, UserName = id };
            return backend.Respond(backend.IssueToken(id));
        }

        public Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token = default) =>
            throw new NotSupportedException("The game never merges accounts.");
    }

    private sealed class Children(InMemoryFamilyBackend backend, FamilyLoginAccessController login) : IProfileService
    {
        public string Account => login.CurrentUserId;

        public bool IsAnonymous => login.CurrentUserIsStubUser;

        public async Task<IProfile> Create(string nickname, CancellationToken token = default)
        {
            var parent = await FindParent();
            // Ids are unique only within an account.
            var child = new Profile($"child-{backend.counts[parent] = backend.counts.GetValueOrDefault(parent) + 1}", nickname, new ProfileMetadata());
            if (!backend.people.ContainsKey(parent)) throw new BackendException(HttpStatusCode.NotFound, "There is no such account.");
            backend.children.Add((parent, child));
            return backend.Respond(Profile.CopyOf(child));
        }

        public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
        {
            var parent = await FindParent();
            backend.children.RemoveAll(one => one.Parent == parent && one.Child.Equals(profile));
            // After a lost response, the real service finds out by the next list.
            return profile;
        }

        public async Task<IProfile> Update(IProfile profile, CancellationToken token = default)
        {
            var known = await Find(profile.Id);
            (known.Nickname, known.Family) = (profile.Nickname, profile.Family);
            return backend.Respond(profile);
        }

        public async Task<IProfile> Get(string id, CancellationToken token = default) => Profile.CopyOf(await Find(id));

        public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default)
        {
            var parent = await FindParent();
            return backend.Respond<ReceivedList<IProfile>>(backend.fault == FamilyFault.NoChildren ? []
                : [.. backend.children.Where(one => one.Parent == parent).Select(one => Profile.CopyOf(one.Child))]);
        }

        private async Task<IProfile> Find(string id)
        {
            var parent = await FindParent();
            return backend.fault != FamilyFault.NoChildren && backend.children.Find(one => one.Parent == parent && one.Child.Id == id).Child is { } child
                ? child
                : throw new BackendException(HttpStatusCode.NotFound, "There is no such child.");
        }

        private Task<string> FindParent() => login.AuthorizationToken is { } token
            ? backend.FindUser(token.AccessToken)
            : Task.FromException<string>(new LoginAccessException("No account is logged in."));
    }

    private sealed class Cloud(InMemoryFamilyBackend backend, Container services) : IChildrenCloud
    {
        private readonly FamilyLoginAccessController login = services.Get<FamilyLoginAccessController>();

        public bool Knows(IProfile profile) => profile.IsConfirmed && profile.Account == login.CurrentUserId;

        public bool KeepsBothGames => true;

        public ProfileStorage StorageOf(IProfile profile) =>
            new(new OwnStorage(backend, login), ProfileStorage.FolderOf(profile, services.Get<FamilyGameKind>().Name));

        public IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile)
        {
            var needs = services.Get<SynchronizerServices>();
            yield return new ProfileDataSynchronizer(profile, services.Get<IProfileService>(),
                new ProfileMetadataCloudSynchronizer(profile, StorageOf(profile), services.Get<ISerializer<string>>(), "1", needs),
                services.Get<Screens>().Notices, needs);
        }
    }

    /// <summary>Storage that the logged-in parent can access.</summary>
    private sealed class OwnStorage(InMemoryFamilyBackend backend, FamilyLoginAccessController login) : ICloudStorageServiceWithRefreshableToken
    {
        public string AuthToken => login.CurrentUserId;

        public bool IsRefused => false;

        public Task RefreshToken(CancellationToken token = default) => Task.CompletedTask;

        public async Task<UpdateResult> Create(CreateRequest create, string path, IProgress<float>? progress, CancellationToken token) =>
            Respond(await Open(path).Create(create, path, progress, token));

        public Task<ReadResult> Read(string path, IProgress<float>? progress, CancellationToken token) => Open(path).Read(path, progress, token);

        public async Task<UpdateResult> Update(UpdateRequest update, string path, IProgress<float>? progress, CancellationToken token) =>
            Respond(await Open(path).Update(update, path, progress, token));

        public Task Delete(string path, string identifier, IProgress<float>? progress, CancellationToken token) =>
            throw new NotSupportedException("The game never deletes files in the cloud.");

        public Task<MetadataResult> GetMetadata(string path, IProgress<float>? progress, CancellationToken token) =>
            Open(path).GetMetadata(path, progress, token);

        public Task<MetadataListResult> GetMetadataList(IProgress<float>? progress, CancellationToken token) =>
            throw new NotSupportedException("The game never lists all files in the cloud.");

        private UpdateResult Respond(UpdateResult result)
        {
            try
            {
                return backend.Respond(result);
            }
            catch (BackendNetworkException exception)
            {
                throw new CloudStorageNetworkException(exception.Message);
            }
        }

        private CloudStorageServiceStub Open(string path) => backend.fault is not (FamilyFault.Down or FamilyFault.NoStorage) && !backend.Owns(AuthToken, path)
            ? throw new CloudStorageBackendException(HttpStatusCode.Forbidden, "This account has no child with that file.",
                new WebRequestException(WebFailure.Protocol, (int)HttpStatusCode.Forbidden, "Forbidden"))
            : new CloudStorageServiceStub(AuthToken, backend.network, backend.storage);
    }
}
