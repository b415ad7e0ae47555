using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Reads and changes the cells that a sensor covers.</summary>
public static class SensorExtensions
{
    extension(BoardPieceSensor sensor)
    {
        /// <summary>The cells that the sensor covers from the current position of its object.</summary>
        public IEnumerable<Cell> GetCells()
        {
            var here = Cell.At(sensor.GameObject.WorldPosition);
            return sensor.RelativePositions.Select(position => here + position);
        }

        /// <summary>Adds the cell at a world position to the sensor.</summary>
        public void AddSensors(Vector2 point)
        {
            var position = Cell.At(point) - Cell.At(sensor.GameObject.WorldPosition);
            if (!sensor.RelativePositions.Contains(position)) sensor.RelativePositions = [.. sensor.RelativePositions, position];
        }

        public void RemoveSensor(Vector2 point) =>
            sensor.RelativePositions = [.. sensor.RelativePositions.Except([Cell.At(point) - Cell.At(sensor.GameObject.WorldPosition)])];
    }
}
