namespace Pawnhollow.School;

/// <summary>Hears whether a pupil, a teacher or a parent uses this device: at the start, and at each change.</summary>
public interface IUserTypeObserver
{
    void OnUserType(UserType userType);
}
