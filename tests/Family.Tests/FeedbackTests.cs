using Pawnhollow.Core;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Feedback of parents reaches the developers.</summary>
public sealed class FeedbackTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly KeyValuePair<string, string>[] Words = [new("review", "Mehr Krabben, bitte! 🦀"), new("app", "pawnhollow")];

    [Fact]
    public void Feedback_contains_fields_in_order_and_named_file()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        var sender = device.Services.Get<IFeedbackMessageSender>();
        Assert.Equal("OK", device.Game.RunToEnd(() => sender.SendMessage(Words, "review", "picture.png", [1, 2, 3])));
        Assert.Equal("OK", device.Game.RunToEnd(() => sender.SendMessage(Words, "review", " ", [1, 2, 3])));
        var told = string.Join('\n', Words.Select(word => $"{word.Key}: {word.Value}"));
        Assert.Equal([$"{told}\nform-data; name=\"File\"; filename=\"picture.png\", 3 bytes", told],
            fixture.Services.Received.Messages.Where(one => one.Service == "Feedback").Select(one => one.Text.ReplaceLineEndings("\n").Trim()));
    }

    [Fact]
    public void Feedback_without_server_throws_connection_error()
    {
        using var device = new FamilyTestDevice();
        var sender = device.Services.Get<IFeedbackMessageSender>();
        var failure = Assert.Throws<WebRequestException>(() => device.Game.RunToEnd(() => sender.SendMessage(Words, "review")));
        Assert.Equal(WebFailure.Connection, failure.Failure);
    }
}
