/*
 * Holds the type, size and placement of a search shape in public fields, which can be written one
 * by one or replaced together by set, leaving nothing of an earlier shape.
 */
namespace GameEngine;

public enum SearchAreaType { SA_None, SA_Point, SA_Fan, SA_Rect, SA_Sphere, SA_Chain }

/// <summary>A shape in which characters are searched for.</summary>
public sealed class SearchArea : AllocatedObject
{
    public SearchAreaType type;
    public Vector3 value, offset, rotate;
    public Vector2 height;

    public void set(SearchAreaType type, Vector3 value, Vector2 height, Vector3 offset, Vector3 rotate)
    {
        this.type = type;
        this.value = value;
        this.height = height;
        this.offset = offset;
        this.rotate = rotate;
    }
}
