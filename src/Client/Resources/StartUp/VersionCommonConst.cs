namespace Client.Resources;

/// <summary>The ids of the start-up texts.</summary>
public static class VersionCommonConst
{
    public const int check_game_version = 1;

    /// <summary>Shown while the permanent resources load.</summary>
    public const int start_download_movie = 2;
    public const int Resource_loading_completed_initializing = 3;

    /// <summary>{0} size done, {1} total size, {2} speed.</summary>
    public const int is_updating = 4;
    public const int hard_update = 8;
    public const int failed_to_load_resource = 12;

    /// <summary>Any storage error.</summary>
    public const int disk_full_error = 13;
    public const int cache_data_error = 16;
    public const int data_version_not_existed = 17;

    /// <summary>{0} percentage.</summary>
    public const int data_loading_first_time = 18;
    public const int app_config_not_existed = 19;
    public const int files_not_existed = 20;
    public const int download_file_failed = 21;

    /// <summary>{0} total size.</summary>
    public const int check_update = 22;
    public const int update_done = 23;
    public const int init_done = 24;
}
