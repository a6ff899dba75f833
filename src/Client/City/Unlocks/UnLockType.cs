namespace UI;

/// <summary>What an unlock panel announces; 0 is no panel.</summary>
public enum UnLockType
{
    Tower = 1, Compose, TrainLevel, Fire, Ice, poison, city, hero, alliance, world, commpose, chat, chapterQuest,
    skinLevel,

    // Features within places that are already open.
    Trials, Tavern, Arena, Rallies, Altar, Dragon, Guards, Chronicle, Evolution
}
