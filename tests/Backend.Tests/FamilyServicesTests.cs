/*
 * Sends plain HTTP requests to the local family and school services and checks the statuses, JSON
 * and bytes that come back. The tests share one fixture and so one set of running services, which
 * is why they use different accounts and search the received messages for their own texts only.
 * Each test has its own ServiceClient, whose login decides what the services let it read. Within a
 * test the order of the requests matters, because later ones read what earlier ones stored.
 */
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Services for families and schools, other than login and storage.</summary>
public sealed class FamilyServicesTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public async Task Stub_account_moves_its_children_and_saves_to_real_account()
    {
        var family = fixture.Services.Addresses.Family;
        using var stub = new ServiceClient();
        var question = $"{family.Users}/stub{ServiceClient.LoginQuery(family.Login)}";
        var made = Read<AuthenticateData>((await stub.Request("POST", question, new { password = "x", primary_usage = "social" })).Text);
        // The access token from the answer is handed in as a login code. This must come before the
        // requests below, which address data of this account.
        await stub.RedeemCode(family.Login, made.AccessToken);
        var id = made.User!.Uuid;
        Assert.True(Read<UserData>((await stub.Request("GET", $"{family.Users}/{id}/data")).Text).User!.IsStub);
        // The same client is refused another account's data, so the success above depends on whose
        // id is in the address.
        Assert.Equal(403, (await stub.Request("GET", $"{family.Users}/parent-eva/data")).Status);
        var child = (await stub.Request("POST", $"{family.Children}/{id}/family", JsonNode.Parse("""{"nickname":"Star" }"""))).Json!;
        var place = $"/family/{child["id"]}";
        await stub.Request("PUT", $"{family.Children}/{id}{place}",
            JsonNode.Parse("""{"nickname":"Star" , "birthday":[2018, 4, 9], "avatar": { "emoteId": "e1" }}"""));
        // The storage address contains the id of the child but not that of the account. The same
        // address can therefore be read after the move with the login of the new parent.
        var (file, bytes) = ($"{family.Storage}/v1/storage/{child["id"]}/chess/state", "three crowns"u8.ToArray());
        await stub.Request("POST", file, new { File = bytes, Md5HashOfFileToReplace = Convert.ToBase64String(MD5.HashData(bytes)) });
        // The stub account itself asks for the move and names the target in the query. The child
        // and its file must exist by now, or there would be nothing to find under the real
        // account.
        Assert.Equal(204, (await stub.Request("POST", $"{family.Users}/stub/{id}/migrate?destUserId=parent-eva")).Status);

        using var eva = await ServiceClient.LogIn(family.Login, "parent-eva");
        var account = Read<AuthenticateData>((await eva.Request("GET", family.Account)).Text).User!;
        Assert.Equal(("eva@home.test", "social", false), (account.Email, account.PrimaryUsage, account.IsStub));
        var children = (await eva.Request("GET", $"{family.Children}/parent-eva/family")).Json!["profiles"]!.AsArray();
        // The moved child comes after the two that the account already had, so index 2 below is
        // Star.
        Assert.Equal(["Nora", "Emil", "Star"], children.Select(one => (string?)one!["nickname"]));
        // Parsed JSON is written without spaces, so the uneven spacing in the request does not
        // matter here.
        Assert.Equal("""{"emoteId":"e1"}[2018,4,9]""", children[2]!["avatar"]!.ToJsonString() + children[2]!["birthday"]!.ToJsonString());
        Assert.Equal(Convert.ToBase64String(bytes), (string?)(await eva.Request("GET", file)).Json!["file"]);
        var star = $"{family.Children}/parent-eva{place}";
        // The report is not read back from the service but looked up among the received messages
        // at the end of the test.
        Assert.Equal(200, (await eva.Request("POST", $"{star}/report/chess", new { crowns = 3 })).Status);
        // Nothing is stored under this type yet. The version read after the PUT can thus only come
        // from that PUT.
        Assert.Equal(404, (await eva.Request("GET", $"{star}/storage/chess/LEARNING_PATH")).Status);
        await eva.Request("PUT", $"{star}/storage/chess", new { type = "LEARNING_PATH", version = 1 });
        Assert.Equal(1, (int)(await eva.Request("GET", $"{star}/storage/chess/LEARNING_PATH")).Json!["version"]!);
        // Tuple elements are evaluated from left to right, so the child is deleted before it is
        // requested again.
        Assert.Equal((200, 404), ((await eva.Request("DELETE", star)).Status, (await eva.Request("GET", star)).Status));
        Assert.Contains(fixture.Services.Received.Messages, message => message.Text.Contains("\"crowns\":3"));
    }

    /// <summary>
    /// Uses the game's own deserializer, so the answers must also fit the types that the game
    /// reads. A null result is not caught here but fails at its first use in the caller.
    /// </summary>
    private static T Read<T>(string text) => FieldJsonSerializer.Untyped.Deserialize<T>(text)!;

    [Fact]
    public async Task All_other_services_and_pages_respond()
    {
        var all = fixture.Services.Addresses;
        using var serviceClient = new ServiceClient();
        bool IsFree(JsonNode? answer) => (bool)answer!["isUsernameAvailable"]!;
        Assert.False(IsFree((await serviceClient.Request("GET", all.Family.UsernameAvailable, null, ("X-Tivoro-User-Identifier", "eva.lind"))).Json));
        Assert.True(IsFree((await serviceClient.Request("GET", all.Family.UsernameAvailable, null, ("X-Tivoro-User-Identifier", "crab"))).Json));

        Assert.Equal(200, (await serviceClient.Request("POST", all.Analytics, new { text = "Start Level" })).Status);
        Assert.Equal(200, (await serviceClient.Request("POST", all.Family.Milestones, new { text = "Milestone Reached" })).Status);
        Assert.Equal(200, (await serviceClient.Request("POST", all.Feedback + "/review", new { text = "We like crabs" })).Status);
        using var report = new MultipartFormDataContent
        {
            { new StringContent("Stuck"), "message" },
            { ServiceClient.File("zip"), "File", "report.zip" },
        };
        await serviceClient.Send("POST", all.Diagnostics, report);
        await serviceClient.Send("POST", all.DataDump + "/upload/uploadxxx.php", ServiceClient.File("keys"));
        // None of the texts searched below contains a line break, so no match can span two
        // messages.
        var received = string.Join('\n', fixture.Services.Received.Messages.Select(message => message.Text));
        foreach (var text in new[] { "Start Level", "Milestone Reached", "We like crabs", "Stuck", "report.zip, 3 bytes", "keys" })
            Assert.Contains(text, received);

        async Task<string> SendForm(string action, string email)
        {
            var form = new FormUrlEncodedContent([new("action", action), new("uuid", "1"), new("email", email),
                new("newsletter", "true"), new("locale", "fi")]);
            return await (await serviceClient.Send("POST", all.Parents, form)).Content.ReadAsStringAsync();
        }

        // The order of these four forms matters. Updating uuid 1 fails while it is unknown,
        // creating it with "nobody" fails because of the email, creating it with a valid email
        // succeeds, and only then does an update succeed.
        Assert.Contains("\"errors\":{\"uuid\"", await SendForm("update_user", "a@b.test"));
        Assert.Contains("\"errors\":{\"email\":[{\"message\"", await SendForm("create_user", "nobody"));
        Assert.Contains("\"errors\":{}", await SendForm("create_user", "a@b.test"));
        Assert.Contains("\"errors\":{}", await SendForm("update_user", "c@d.test"));

        var release = all.Releases + "/com.pawnhollow.game/linux/latest.json";
        Assert.Equal("0.2.0", (string?)(await serviceClient.Request("GET", release)).Json!["version"]);
        Assert.Equal(404, (await serviceClient.Request("GET", release.Replace("game", "other"))).Status);
        Assert.Equal(2, (await serviceClient.Request("GET", all.Releases + "/com.pawnhollow.game.json")).Json!.AsArray().Count);

        // Follows the chain a video player would: redirect, main playlist, Finnish subtitle
        // playlist, subtitle file.
        var streams = (await serviceClient.Send("GET", fixture.Services.Address + "/films/beach")).Headers.Location!;
        var line = (await serviceClient.Request("GET", streams.AbsoluteUri)).Text.Split('\n')
            .Single(one => one.StartsWith("#EXT-X-MEDIA:TYPE=SUBTITLES") && one.Contains("LANGUAGE=\"fi\""));
        // Takes everything after URI=" and cuts the closing quote, which works only while URI is
        // the last attribute of the line. The address must be absolute here, whereas the track
        // below is resolved against this one.
        var list = new Uri(line.Split("URI=\"")[1].TrimEnd('"'));
        var track = (await serviceClient.Request("GET", list.AbsoluteUri)).Text.Split('\n').Single(one => one.Contains("texttrack/"));
        Assert.StartsWith("WEBVTT", (await serviceClient.Request("GET", new Uri(list, track).AbsoluteUri)).Text);

        var question = all.Family.Configuration + "?uuid=&primary_usage=social&lang=fi&app_store=";
        var configuration = (await serviceClient.Request("GET", question)).Json!["Content"]!;
        var season = configuration["mobile.kids.launchpad_seasonality"]!;
        var icons = configuration["mobile.family.app_icons"]!;
        var pages = all.Family.Pages;
        // The address stands on both sides of the comparison only so that a failure names the
        // page.
        foreach (var address in new[]
        {
            (string)season["background_animation"]!, (string)season["audio_file"]!, $"{icons["folder"]}{icons["chess"]}",
            all.Family.Files + "screenshot-1.jpg", fixture.Services.Address,
            pages.Login, pages.Signup, pages.DeleteAccount, pages.Privacy, pages.Terms, pages.Help, pages.Store, pages.Ratings,
            all.School.TeacherGuide, all.School.Host + "/classes", all.School.Host + "/users/edit",
        })
            Assert.Equal((address, 200), (address, (await serviceClient.Request("GET", address)).Status));
    }

    [Fact]
    public async Task Teacher_without_class_can_create_one_on_web_page()
    {
        var school = fixture.Services.Addresses.School;
        using var ben = await ServiceClient.LogIn(school.Login, "teacher-ben");
        // The rest of the test relies on this start: the single class found after the form is sent
        // must be the new one.
        Assert.Empty((await ben.Request("GET", school.Host + "/api/v2/groups")).Json!.AsArray());
        await ben.Send("POST", school.Host + "/classes", new FormUrlEncodedContent([new("teacher", "teacher-ben")]));
        var made = Assert.Single((await ben.Request("GET", school.Host + "/api/v2/groups")).Json!.AsArray())!;
        var grown = (await ben.Request("POST", $"{school.Host}/api/v2/groups/{made["id"]}/profiles", new { profile_id = "pupil-leo" })).Json!;
        Assert.Equal("""[{"id":"pupil-leo","identifier":"Leo"}]""", grown["profiles"]!.ToJsonString());
        // A teacher may not read a class that is not his own, even with a valid login.
        Assert.Equal(403, (await ben.Request("GET", school.Host + "/api/v2/groups/class-1a")).Status);
    }
}
