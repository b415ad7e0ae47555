namespace Pawnhollow;

/// <summary>How many triggers of a <see cref="VirtualCamera"/> must be fulfilled to activate it.</summary>
public enum VirtualCameraTriggerMode
{
    All,
    One,
    None,
}
