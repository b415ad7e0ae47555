/*
 * Takes the storages for families and for schools through the life of a save: missing, created,
 * replaced, listed and deleted. For a family, the client first asks the service for a signed
 * address and then sends the blob request there, with an ETag to name the version it replaces. For
 * a school, the file travels inside JSON, and an MD5 hash names that version. The steps build on
 * each other, as each expected status depends on what the earlier ones have stored, so their order
 * matters.
 */
using System.Security.Cryptography;
using System.Text;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>The storages for saves, with the real blob store and with its local replacement.</summary>
public sealed class StorageTests
{
    private const string State = "com.pawnhollow.game/state";

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Cloud_storage_is_private_and_replaces_only_newest_version(bool real)
    {
        await using var fixture = new ServicesFixture { WantsBlobStore = real };
        await fixture.InitializeAsync();
        var isReal = await fixture.Services.HasRealBlobStore();
        // Only the run that asks for the real store can be skipped. The run with the local
        // replacement goes on in any case.
        Assert.SkipWhen(real && !isReal, "The real blob store is not installed: run .ci/blob-store.");
        var addresses = fixture.Services.Addresses;
        using var eva = await ServiceClient.LogIn(addresses.Family.Login, "parent-eva");
        var nora = $"{addresses.Family.Storage}/v2/storage/child-nora/{State}";
        // The method of this request decides what the signed address permits: GET to read, POST to
        // create, PUT to replace and DELETE to remove. The address comes back in Token.
        async Task<string> Sign(string method) => (string)(await eva.Request(method, nora)).Json!["Token"]!;
        // The upload itself is always a PUT, and the method given here only chooses the kind of
        // signature. The text to be hashed is separate from the text sent, so that a test can send
        // a wrong checksum.
        async Task<HttpResponseMessage> Put(string method, string text, string hashed, params (string, string)[] headers) =>
            await eva.Send("PUT", await Sign(method), ServiceClient.File(text),
                [("content-md5", Hash(hashed)), ("x-ms-meta-app_version", "0.1.0"), ("x-ms-blob-type", "BlockBlob"), .. headers]);

        Assert.Equal(404, (int)(await eva.Send("GET", await Sign("GET"))).StatusCode);
        // The hash of "other" doesn't fit the text "first". Nothing may be stored then, or the
        // same POST with the right hash couldn't return 201 below.
        Assert.Equal(400, (int)(await Put("POST", "first", "other")).StatusCode);
        var first = await Put("POST", "first", "first");
        Assert.Equal(201, (int)first.StatusCode);
        // An address signed for POST may create a file but not overwrite one.
        Assert.Equal(403, (int)(await Put("POST", "again", "again")).StatusCode);
        Assert.Equal(201, (int)(await Put("PUT", "second", "second", ("if-match", first.Headers.ETag!.ToString()))).StatusCode);
        // The upload before this one has changed the ETag, so the version named here is out of
        // date. The third text is refused, and "second" remains.
        Assert.Equal(412, (int)(await Put("PUT", "third", "third", ("if-match", first.Headers.ETag!.ToString()))).StatusCode);
        var read = await eva.Send("GET", await Sign("GET"));
        Assert.Equal("second", await read.Content.ReadAsStringAsync());
        // An address signed for GET also serves HEAD, which returns the ETag and the metadata
        // without the text.
        var peek = await eva.Send("HEAD", await Sign("GET"));
        Assert.Equal((read.Headers.ETag, "0.1.0"), (peek.Headers.ETag, peek.Headers.GetValues("x-ms-meta-app_version").Single()));
        Assert.Equal(403, (int)(await eva.Send("DELETE", await Sign("GET"))).StatusCode);

        var all = (await eva.Request("GET", addresses.Family.Storage + "/v2/storage/")).Json!["inventory"]!.AsObject();
        Assert.Equal(("child-nora/" + State, "0.1.0"), (Assert.Single(all).Key, (string?)all["child-nora/" + State]!["app_version"]));
        // Eva is logged in but has no child of this name, hence 403. The stranger below sends no
        // token at all, hence 401.
        Assert.Equal(403, (await eva.Request("GET", nora.Replace("nora", "other"))).Status);
        using var stranger = new ServiceClient();
        Assert.Equal(401, (await stranger.Request("GET", nora)).Status);

        // The outdated version comes first and must leave the file in place. In the other order,
        // the file would be gone before the refusal could be tested.
        foreach (var (version, status) in new[] { (first.Headers.ETag!, 412), (peek.Headers.ETag!, 202) })
            Assert.Equal(status, (int)(await eva.Send("DELETE", await Sign("DELETE"), null, ("if-match", $"{version}"))).StatusCode);
        Assert.Equal(404, (int)(await eva.Send("GET", await Sign("GET"))).StatusCode);
        await CheckThatPupilsHaveSeparateFiles(fixture.Services);
    }

    /// <summary>
    /// Both pupils use the same address, which names no pupil, so only the token can keep their
    /// files apart. Mia's file is left in the storage, so that the 404 Noah gets first shows that
    /// he doesn't see hers.
    /// </summary>
    private static async Task CheckThatPupilsHaveSeparateFiles(ServiceHost services)
    {
        var school = services.Addresses.School;
        var file = $"{school.Storage}/v1/storage/{State}";
        foreach (var pupil in new[] { "pupil-mia", "pupil-noah" })
        {
            using var serviceClient = await ServiceClient.LogIn(school.Login, pupil);
            var token = (await serviceClient.Request("GET", $"{school.Host}/api/v2/profiles/{pupil}/token")).Text;
            // The storage refuses the token of the login. It takes the one the host issues for the
            // profile, which arrives as plain text.
            Assert.Equal(401, (await serviceClient.Request("GET", file)).Status);
            serviceClient.UseToken(token);
            Assert.Equal(404, (await serviceClient.Request("GET", file)).Status);
            object Write(string text, string replaced) => new
            {
                File = Encoding.UTF8.GetBytes(text),
                Metadata = new { progression = "1" },
                Md5HashOfFileToReplace = Hash(replaced),
                Identifier = Hash(replaced),
            };
            // Nothing is stored yet, so the hash of a file to replace has nothing to differ from
            // and the text is accepted.
            Assert.Equal(200, (await serviceClient.Request("POST", file, Write(pupil, pupil))).Status);
            // Now "pupil-mia", for example, is stored. The hash of "new" doesn't match it, so the
            // file is not replaced.
            Assert.Equal(412, (await serviceClient.Request("POST", file, Write("new", "new"))).Status);
            var changed = (await serviceClient.Request("POST", file, Write(pupil + "!", pupil))).Json!;
            Assert.Equal((State, Hash(pupil + "!")), ((string?)changed["pathtoresource"], (string?)changed["metadata"]!["md5hash"]));
            var read = Convert.FromBase64String((string)(await serviceClient.Request("GET", file)).Json!["file"]!);
            Assert.Equal(pupil + "!", Encoding.UTF8.GetString(read));
            Assert.Equal("1", (string?)(await serviceClient.Request("GET", $"{school.Storage}/v1/storage/meta/{State}")).Json!["progression"]);
            var all = (await serviceClient.Request("GET", $"{school.Storage}/v1/storage/")).Json!["inventory"]!.AsObject();
            Assert.Equal(State, Assert.Single(all).Key);
            Assert.Equal(200, (await serviceClient.Request("GET", $"{school.Storage}/v2/storage/{State}")).Status);
            if (pupil == "pupil-mia") continue;
            // The file was changed to the name with "!" above, so the hash of the bare name is
            // outdated and must not delete it.
            Assert.Equal(412, (await serviceClient.Request("DELETE", file, new { Md5HashOfFileToDelete = Hash(pupil) })).Status);
            Assert.Equal(200, (await serviceClient.Request("DELETE", file, new { Md5HashOfFileToDelete = Hash(pupil + "!") })).Status);
        }
    }

    private static string Hash(string text) => Convert.ToBase64String(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
