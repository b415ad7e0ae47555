/*
 * Puts each cloud storage through the same sequence of creating, updating, reading and deleting,
 * so that a difference between them shows up as a failed test. CheckContract holds that sequence
 * and gets the storage, the game that runs its tasks and a path. It needs a storage with nothing
 * in it and leaves it that way, which lets two storages be checked on one path. A separate test
 * feeds the family storage answers that make no sense.
 */
using System.Net;
using System.Text;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>All storages must behave alike, so that tests with the in-memory one are valid for the others.</summary>
public sealed class CloudStorageTests
{
    private const string App = "com.pawnhollow.game";

    [Fact]
    public void CloudStorageServiceStub_fulfils_storage_contract()
    {
        using var game = new TestGame();
        CheckContract(game, new CloudStorageServiceStub("eva", new CloudNetworkStub(), new CloudStorageStub()), "nora/state");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Family_and_school_storages_fulfil_storage_contract(bool real)
    {
        await using var fixture = new ServicesFixture { WantsBlobStore = real };
        await fixture.InitializeAsync();
        var isReal = await fixture.Services.HasRealBlobStore();
        // Only the case that asks for the real store is skipped when it is missing. The other one
        // runs everywhere.
        Assert.SkipWhen(real && !isReal, "The real blob store is not installed: run .ci/blob-store.");
        using (var parent = new CloudLogin(fixture.Services, "Eva Lind")) CheckContract(parent.Game, parent.Family(), $"child-nora/{App}/state");
        using var pupil = new CloudLogin(fixture.Services, "Mia", isSchool: true);
        // Both rounds use the same pupil and path. The second can start only because CheckContract
        // deletes what it has written.
        foreach (var isOld in new[] { true, false })
        {
            var storage = pupil.School("pupil-mia", isOld);
            // The school storage must answer 401 until its token has been fetched by RefreshToken.
            // The family storage above is used without that step.
            Assert.Equal(HttpStatusCode.Unauthorized, StatusOf(pupil.Game, () => storage.Read($"{App}/state")));
            pupil.Game.RunToEnd(() => storage.RefreshToken());
            CheckContract(pupil.Game, storage, $"{App}/state");
        }
    }

    /// <summary>A page sent by a gateway must never be taken for the progress of a child.</summary>
    [Theory]
    [InlineData("<html>Sign in to this network</html>")]
    [InlineData("{}")]
    [InlineData("{\"Token\":\"http://example.com/somebody/elses\"}")]
    public void CloudStorageSasService_rejects_unexpected_responses(string page)
    {
        using var server = new TestServer { Answer = _ => (200, page) };
        using var game = new TestGame(one => new Core.CoreInstaller().Install(one.Services));
        var login = new CloudStorageServiceStub("eva", new CloudNetworkStub(), new CloudStorageStub());
        var storage = new CloudStorageSasService(game.Game.Services.Get<Core.WebRequests>(), server.Address, login);
        Assert.Throws<Core.UnreadableAnswerException>(() => game.RunToEnd(() => storage.Read("nora/state")));
        Assert.Throws<Core.UnreadableAnswerException>(() => game.RunToEnd(() => storage.GetMetadataList()));
        // Until now even the request for a token got the page. From here on, paths with "/v2" get
        // a proper token that leads back to this server, so the page arrives one step later, in
        // place of the file or its metadata.
        server.Answer = request => (200, request.Path.StartsWith("/v2") ? $"{{\"token\":\"{server.Address}signed\"}}" : page);
        Assert.Throws<Core.UnreadableAnswerException>(() => game.RunToEnd(() => storage.Read("nora/state")));
        Assert.Throws<Core.UnreadableAnswerException>(() => game.RunToEnd(() => storage.GetMetadata("nora/state")));
    }

    private static void CheckContract(TestGame game, ICloudStorageServiceWithRefreshableToken storage, string path)
    {
        Assert.Equal(HttpStatusCode.NotFound, StatusOf(game, () => storage.GetMetadata(path)));
        Assert.Equal(HttpStatusCode.NotFound, StatusOf(game, () => storage.Read(path)));
        var metadata = new Dictionary<string, string> { ["app_version"] = "0.1.0", ["progression"] = "{\"crowns\":1}" };
        var first = game.RunToEnd(() => storage.Create(new CreateRequest { File = Bytes("first ø"), Metadata = metadata }, path)).GetIdentifier();
        // Any status will do, as long as the second creation fails with a
        // CloudStorageBackendException that carries one.
        Assert.NotNull(StatusOf(game, () => storage.Create(new CreateRequest { File = Bytes("again") }, path)));
        metadata["app_version"] = "0.2.0";
        // Uses the dictionary changed just above, so each update sends version 0.2.0 and the
        // unchanged progression.
        Task<UpdateResult> Update(string text, string replaced) =>
            storage.Update(new UpdateRequest { File = Bytes(text), Identifier = replaced, Metadata = metadata }, path);
        var written = game.RunToEnd(() => Update("second", first));
        // The update to "second" has given the file a new identifier. The first one is out of date
        // now, and writing with it must fail instead of replacing newer data.
        Assert.Equal(HttpStatusCode.PreconditionFailed, StatusOf(game, () => Update("third", first)));
        // The identifier is out of date here too, but the expected exception is not the one for a
        // failed precondition. The request must be refused for what it contains.
        Assert.Throws<InvalidOperationException>(() => game.RunToEnd(() =>
            storage.Update(new UpdateRequest { File = [], Identifier = first, Metadata = new Dictionary<string, string> { ["Big"] = "" } }, path)));

        var read = game.RunToEnd(() => storage.Read(path));
        var peeked = game.RunToEnd(() => storage.GetMetadata(path));
        // Single also proves that the refused writes left no other entry behind.
        var listed = Assert.Single(game.RunToEnd(() => storage.GetMetadataList()).Inventory);
        Assert.Equal(("second", path), (Encoding.UTF8.GetString(read.File), listed.Key));
        foreach (var holder in new IMetadataHolder[] { read, peeked, listed.Value })
        {
            // Quotes are trimmed because an identifier may come with them from one call and
            // without them from another.
            Assert.Equal((written.GetIdentifier().Trim('"'), "0.2.0", "{\"crowns\":1}"),
                (holder.GetIdentifier().Trim('"'), holder.Metadata["app_version"], holder.Metadata["progression"]));
            // Five minutes either way leave room for a server clock that differs from this one.
            Assert.InRange(holder.GetLastModifiedDateTime(), DateTime.UtcNow.AddMinutes(-5), DateTime.UtcNow.AddMinutes(5));
        }

        Assert.Equal(HttpStatusCode.PreconditionFailed, StatusOf(game, () => storage.Delete(path, first)));
        game.RunToEnd(() => storage.Delete(path, written.GetIdentifier()));
        // The file is already gone, so this checks that SafeDelete accepts a missing one.
        game.RunToEnd(() => storage.SafeDelete(path));
        // No identifier is given. The first round has to create the file and the second to
        // overwrite it, hence "newer" below.
        foreach (var text in new[] { "new", "newer" }) game.RunToEnd(() => storage.CreateOrUpdate(new CreateRequest { File = Bytes(text) }, path));
        Assert.Equal("newer", Encoding.UTF8.GetString(game.RunToEnd(() => storage.Read(path)).File));
        game.RunToEnd(() => storage.SafeDelete(path));
        Assert.Equal(HttpStatusCode.NotFound, StatusOf(game, () => storage.GetMetadata(path)));
    }

    private static byte[] Bytes(string text) => Encoding.UTF8.GetBytes(text);

    /// <summary>
    /// Fails the test if the request succeeds or throws another type of exception. The result is
    /// null when the exception has no status.
    /// </summary>
    private static HttpStatusCode? StatusOf(TestGame game, Func<Task> ask) =>
        Assert.Throws<CloudStorageBackendException>(() => game.RunToEnd(ask)).StatusCode;
}
