namespace Logic;

/// <summary>Types of cards. The type of a supply card is <see cref="Supplies"/> plus its row id.</summary>
public enum MonthCardEnum { Common = 1, Forever, Ad, Supplies }
