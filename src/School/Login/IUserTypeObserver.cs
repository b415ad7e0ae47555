namespace Pawnhollow.School;

/// <summary>Is notified whether a pupil, a teacher or a parent uses this device: at the start and on each change.</summary>
public interface IUserTypeObserver
{
    void OnUserType(UserType userType);
}
