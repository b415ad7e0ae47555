namespace Pawnhollow.Family;

/// <summary>Brings what a parent writes to those who make the game.</summary>
public interface IFeedbackMessageSender
{
    /// <summary>Gives what the service has answered. Fails with a <see cref="WebRequestException"/> when the words do not arrive.</summary>
    /// <param name="parameters">What is told, each under its name, in this order.</param>
    /// <param name="channelId">What it is about, for the log.</param>
    /// <param name="fileName">Of a file that goes along; without a name there is none.</param>
    /// <param name="bytes">What is in that file.</param>
    /// <param name="token">Gives up.</param>
    Task<string> SendMessage(IEnumerable<KeyValuePair<string, string>> parameters, string channelId, string? fileName = null,
        byte[]? bytes = null, CancellationToken token = default);
}
