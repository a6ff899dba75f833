namespace Logic;

/// <summary>The kinds of cards. A supply card is filed under <see cref="Supplies"/> and its row.</summary>
public enum MonthCardEnum { Common = 1, Forever, Ad, Supplies }
