namespace Pawnhollow;

/// <summary>What the game alone knows of a child beside its name, as if it were its own.</summary>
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
