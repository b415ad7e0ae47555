namespace Pawnhollow.LocalServices;

public enum Role
{
    Teacher,
    Pupil,
    Parent,

    /// <summary>An anonymous family account, without a name or a login.</summary>
    Anonymous,
}
