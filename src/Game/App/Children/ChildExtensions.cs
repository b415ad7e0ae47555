namespace Pawnhollow;

/// <summary>Reads and writes the <see cref="ChildDetails"/> of a child as if they were its own.</summary>
public static class ChildExtensions
{
    extension(IProfile child)
    {
        public ChildDetails Details
        {
            get => child.Find<ChildDetails>() ?? new ChildDetails(0);
            set => child.Keep(value);
        }
    }
}
