/*
 * Checks that an activity report survives serialization with value equality, and how publishing it
 * succeeds or fails against stubs of the school and the network.
 */
using Pawnhollow.Backend;

namespace Pawnhollow.Tests;

public sealed class ReportTests
{
    [Fact]
    public void ActivityReport_is_equal_after_serialization()
    {
        var report = new ActivityReport { ProfileId = "mia", Stars = 3, ErrorsPerStep = [0, 2], ReportedAt = new(2026, 3, 4, 5, 6, 7, DateTimeKind.Utc) };
        report.Achievements["crown"] = true;
        var text = FieldJsonSerializer.Untyped.Serialize(report);
        // Achievements are a dictionary in memory but are written as a list of names with a flag.
        Assert.Contains("""
            "serializableAchievements":[{"achievementName":"crown","completed":true}]
            """.Trim(), text);
        Assert.Equal(report, FieldJsonSerializer.Untyped.Deserialize<ActivityReport>(text));
        // The text still holds 0 and 2, so the order of the errors counts in the comparison.
        report.ErrorsPerStep = [2, 0];
        Assert.NotEqual(report, FieldJsonSerializer.Untyped.Deserialize<ActivityReport>(text));
        // Null means that mistakes were not counted, which differs from an empty list.
        Assert.Equal(new ActivityReport(), new ActivityReport());
        Assert.NotEqual(new ActivityReport(), new ActivityReport { ErrorsPerStep = [] });
        // The damaged date does not make reading fail; the report gets the present time instead.
        var torn = FieldJsonSerializer.Untyped.Deserialize<ActivityReport>(text.Replace("2026-03", "soon"))!;
        Assert.InRange(torn.ReportedAt, DateTime.Now.AddMinutes(-5), DateTime.Now);

        var (school, network) = (new BackendStub { Students = [new() { Id = "mia" }] }, new NetworkStub { Delay = 0.1 });
        using var game = new TestGame();
        var service = new ActivityReportServiceStub(school, network) { Authenticator = new OAuthenticator(new FixedTokenProvider("mia")) };
        Assert.True(game.RunToEnd(() => service.PublishActivityReport(report)));
        school.InternalServerError = true;
        Assert.False(game.RunToEnd(() => service.PublishActivityReport(report)));
        // The school still fails too, but now the result is an exception, not false.
        network.InternalError = true;
        Assert.Throws<BackendException>(() => game.RunToEnd(() => service.PublishActivityReport(report)));
    }

    /// <summary>
    /// The token equals the id of the student in the stub, which makes the first publication
    /// succeed.
    /// </summary>
    private sealed class FixedTokenProvider(string id) : IAuthorizationTokenProvider
    {
        public AuthorizationToken AuthorizationToken { get; } = new() { AccessToken = id };
    }
}
