namespace GameState;

[Later("Login")]
public sealed class GSGateway;
