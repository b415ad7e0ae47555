namespace Pawnhollow.Shelf;

/// <summary>A token that can be told that it has run out, to try what happens then.</summary>
public sealed class AuthorizationTokenStub : AuthorizationToken
{
    public bool Expired { get; set; }

    public override bool HasExpired(TimeProvider calendar) => Expired || base.HasExpired(calendar);
}
