namespace Platform;

static class Axis
{
    public const int X = 0, Y = 1;
}
