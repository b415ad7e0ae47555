namespace Pawnhollow;

/// <summary>What a parent has entered, on its way to the service for parents.</summary>
[Stored("AddressChange")]
internal sealed class AddressChange
{
    [Stored("email")] public string Email { get; set; } = "";

    [Stored("newsletter")] public bool Newsletter { get; set; }

    /// <summary>Whether the parent still waits for the answer, and sees it.</summary>
    public bool IsAwaited { get; set; }
}
