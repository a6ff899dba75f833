namespace Skeln.Map;

/// <summary>A column and a row.</summary>
public readonly record struct Vector2Int(int X, int Y);
