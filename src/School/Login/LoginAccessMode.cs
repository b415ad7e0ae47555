namespace Pawnhollow.School;

/// <summary>Who can sign in on this device. The names stand in the settings.</summary>
public sealed record LoginAccessMode(string Name)
{
    /// <summary>Pupils, teachers and parents.</summary>
    public static readonly LoginAccessMode Full = new("Full");

    /// <summary>Only those who look after the device.</summary>
    public static readonly LoginAccessMode TeacherOnly = new("TeacherOnly");

    /// <summary>No user can sign in: there is no service, and the children are those of this device.</summary>
    public static readonly LoginAccessMode Offline = new("Offline");

    public bool IsOffline => Is(Offline);

    public bool IsTeacherOnly => Is(TeacherOnly);

    private bool Is(LoginAccessMode other) => Name.Equals(other.Name, StringComparison.OrdinalIgnoreCase);
}
