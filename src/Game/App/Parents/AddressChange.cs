namespace Pawnhollow;

/// <summary>A new address or newsletter choice that waits to be sent to the parent service.</summary>
[Stored("AddressChange")]
internal sealed class AddressChange
{
    [Stored("email")] public string Email { get; set; } = "";

    [Stored("newsletter")] public bool Newsletter { get; set; }

    /// <summary>Whether the parent still waits, and so sees an error on the page itself.</summary>
    public bool IsAwaited { get; set; }
}
