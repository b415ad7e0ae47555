namespace Pawnhollow.Shelf;

/// <summary>A token that can be marked as expired, for tests.</summary>
public sealed class AuthorizationTokenStub : AuthorizationToken
{
    public bool Expired { get; set; }

    public override bool HasExpired(TimeProvider calendar) => Expired || base.HasExpired(calendar);
}
