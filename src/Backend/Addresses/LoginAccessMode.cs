namespace Pawnhollow.Backend;

/// <summary>Which users can sign in on this device. The settings refer to a mode by its name.</summary>
public sealed record LoginAccessMode(string Name)
{
    /// <summary>Pupils, teachers and parents.</summary>
    public static readonly LoginAccessMode Full = new("Full");

    /// <summary>Teachers and parents only.</summary>
    public static readonly LoginAccessMode TeacherOnly = new("TeacherOnly");

    /// <summary>No login: there is no service, and all profiles are local.</summary>
    public static readonly LoginAccessMode Offline = new("Offline");

    public static IReadOnlyList<LoginAccessMode> All { get; } = [Full, TeacherOnly, Offline];

    public bool IsOffline => Is(Offline);

    public bool IsTeacherOnly => Is(TeacherOnly);

    private bool Is(LoginAccessMode other) => Name.Equals(other.Name, StringComparison.OrdinalIgnoreCase);
}
