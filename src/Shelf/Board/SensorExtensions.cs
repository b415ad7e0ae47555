using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>For those who look at the area in which something notices others, or change it.</summary>
public static class SensorExtensions
{
    extension(BoardPieceSensor sensor)
    {
        /// <summary>The sensed squares, from where its object stands now.</summary>
        public IEnumerable<Cell> GetCells()
        {
            var here = Cell.At(sensor.GameObject.WorldPosition);
            return sensor.RelativePositions.Select(position => here + position);
        }

        /// <summary>It notices others also on the square below a point of the world.</summary>
        public void AddSensors(Vector2 point)
        {
            var position = Cell.At(point) - Cell.At(sensor.GameObject.WorldPosition);
            if (!sensor.RelativePositions.Contains(position)) sensor.RelativePositions = [.. sensor.RelativePositions, position];
        }

        public void RemoveSensor(Vector2 point) =>
            sensor.RelativePositions = [.. sensor.RelativePositions.Except([Cell.At(point) - Cell.At(sensor.GameObject.WorldPosition)])];
    }
}
