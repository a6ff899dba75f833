namespace Launcher;

static class Program
{
    static void Main() => Log.Info("Starting");
}
