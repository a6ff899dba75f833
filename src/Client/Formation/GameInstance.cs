namespace Dizi.Game.Config;

[Later("Formation")]
public static class GameInstance
{
    public static void Init() { }
}
