/// <summary>What a player can ask for, whatever he asks it with. <see cref="vorel.Corvane.Controllers.ControllerManager"/> knows what he asks for now.</summary>
public static class Commands
{
    public const string ATTACK_COMMAND = "ATTACK";
    public const string AIM_COMMAND = "AIM";
    public const string SETTINGS_COMMAND = "SETTINGS";
    public const string CLOUD_SYNC_COMMAND = "CLOUD_SYNC";
    public const string SELECT_COMMAND = "SELECT";
    public const string ESCAPE_COMMAND = "PAUSE";
    public const string BACK_COMMAND = "BACK";
    public const string COMMIT_COMMAND = "COMMIT";
    public const string UP_COMMAND = "UP";
    public const string DOWN_COMMAND = "DOWN";
    public const string RIGHT_COMMAND = "RIGHT";
    public const string LEFT_COMMAND = "LEFT";
    public const string TAB_NEXT = "TAB_NEXT";
    public const string TAB_BACK = "TAB_BACK";
    public const string X_TO_PLAY = "X_TO_PLAY";
    public const string ANY_GAMEPAD_BTN = "ANY_GAMEPAD_BTN";
    public const string CANCEL_CAST = "CANCEL_CAST";
    public const string ROLL = "ROLL";
    public const string TALK = "TALK";
    public const string SWAP_WEAPON = "SWAP_WEAPON";
    public const string ARROW_LEFT = "ARROW_LEFT";
    public const string ARROW_RIGHT = "ARROW_RIGHT";
    public const string ARROW_UP = "ARROW_UP";
    public const string ARROW_DOWN = "ARROW_DOWN";
}
