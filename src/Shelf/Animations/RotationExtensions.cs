namespace Pawnhollow.Shelf;

public static class RotationExtensions
{
    extension(GameObject gameObject)
    {
        /// <summary>Rotation in the world, in degrees anticlockwise, including that of all ancestors.</summary>
        public float WorldRotation
        {
            get => gameObject.SelfAndAncestors().Sum(one => one.Rotation);
            set => gameObject.Rotation += value - gameObject.WorldRotation;
        }
    }
}
