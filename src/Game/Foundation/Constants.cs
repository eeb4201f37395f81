namespace vorel.Corvane;

/// <summary>Numbers that several areas of the game share.</summary>
public static class Constants
{
    public const float SQUARED_DEADZONE_VALUE = 0.0225f;         // a stick that is pushed by less than 0.15 rests

    public const int GAME_WIDTH = 1920;
    public const int GAME_HEIGHT = 1080;
    public const float BASE_WIDTH = GAME_WIDTH;
    public const float BASE_HEIGHT = GAME_HEIGHT;
    public const float GAME_ORTOGRAPHIC_SIZE = 540;              // half of the height that a camera shows, as the three below
    public const float NORMAL_CAMERA_ORTOGRAPHIC_SIZE = 400;
    public const float GENERIC_BOSS_FIGHT_CAMERA_ORTOGRAPHIC_SIZE = 500;
    public const float SHAMAN_BOSS_FIGHT_CAMERA_ORTOGRAPHIC_SIZE = 550;
    public const float CAMERA_Y_DISTORTION = 1.414f;             // ways north and south look shorter by this
    public const float DEFAULT_COLLIDER_Z_DIMENSION = 50;

    // How the camera shakes: units, and seconds in all.
    public const float MINIMUM_SHAKE_MOVE = 4, MAXIMUM_SHAKE_MOVE = 6;
    public const float MINIMUM_SHAKE_MOVE_TAKING_DMG = 5, MAXIMUM_SHAKE_MOVE_TAKING_DMG = 10;
    public const float MININUM_SHAKE_MOVE_BOSS = 5, MAXIMUM_SHAKE_MOVE_BOSS = 30;
    public const float SHAKE_DURATION = 0.3f;
    public const int SHAKE_MOVES = 10, SHAKE_MOVES_BOSS = 30;

    public const float ENEMY_POISON_DURATION = 4;                // seconds
    public const float GROUND_POISON_DURATION = 1;
    public const float LOADING_FORCED_TIME = 2;

    public const int LAST_CAMPAIGN_INDEX = 3;

    public const int ACHIEVEMENT_HOOK_PULL_QUANTITY = 100;
    public const int ACHIEVEMENT_HATCH_TRAVEL_QUANTITY = 100;
    public const int ACHIEVEMENT_TRAP_KILLS_QUANTITY = 30;
    public const int ACHIEVEMENT_CAMPAIGN_KILLS_NUMBER_OF_ENEMIES = 3;
    public const int ACHIEVEMENT_UNHARMED_LEVEL_FINISH_QUANTITY = 15;

    /// <summary>Scenes that code goes to by name.</summary>
    public static class SceneNames
    {
        public const string START = "StartScene";
        public const string CINEMATICS = "Cinematics";
        public const string MAIN_MENU = "MainMenu";
        public const string INTRO = "Intro";
        public const string END = "End";
        public const string CREDITS = "Credits";
        public const string CAMP = "Camp";
        public const string CITY = "City";
    }
}
