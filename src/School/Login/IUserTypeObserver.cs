namespace Pawnhollow.School;

/// <summary>Hears as what the device is used: at the start, and at each change.</summary>
public interface IUserTypeObserver
{
    void OnUserType(UserType userType);
}
