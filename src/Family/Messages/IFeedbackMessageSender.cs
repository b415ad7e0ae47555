namespace Pawnhollow.Family;

/// <summary>Sends a parent's feedback to the developers.</summary>
public interface IFeedbackMessageSender
{
    /// <summary>
    /// Sends a message and returns the service's answer. Throws a <see cref="WebRequestException"/> if the message can't be delivered.
    /// </summary>
    /// <param name="parameters">Form fields, sent in this order.</param>
    /// <param name="channelId">Topic, for the log.</param>
    /// <param name="fileName">Name of an attached file; null for none.</param>
    /// <param name="bytes">Content of the attached file.</param>
    /// <param name="token">Cancels the request.</param>
    Task<string> SendMessage(IEnumerable<KeyValuePair<string, string>> parameters, string channelId, string? fileName = null,
        byte[]? bytes = null, CancellationToken token = default);
}
