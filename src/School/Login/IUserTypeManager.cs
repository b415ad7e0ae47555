namespace Pawnhollow.School;

/// <summary>Knows as what this device is used. It lasts, also when no user is signed in.</summary>
public interface IUserTypeManager
{
    UserType UserType { get; set; }
}
