namespace Pawnhollow;

/// <summary>How many of its areas have to hold the child's piece, so that a <see cref="VirtualCamera"/> is on.</summary>
public enum VirtualCameraTriggerMode
{
    All,
    One,
    None,
}
