/*
 * Fills one row of a ranking, for the list as well as for the role's own place. With must be
 * called first, since it sets the label to copy, the click action and the parents that Show and
 * Clear use. Show then replaces whatever the row held before, and Stand sets its size in the list.
 * Cells and the state icon come from pools, so Clear gives them back before new ones are made and
 * when the row leaves.
 */
namespace Vela.Client;

/// <summary>Somebody in a ranking: the place, and a cell for each column that the ranking shows.</summary>
public sealed class RankRow : SubPanelLogic
{
    const int Medals = 3;
    const float Height = 54, HeightOfBest = 78, FaceOfBest = 1.4f;

    SceneObject _label = null!, _cells = null!, _state = null!;
    SceneObject? _stateIcon;
    Action<Dictionary<string, string>> _click = static _ => { };

    /// <param name="label">What cells are copied from.</param>
    public RankRow With(SceneObject label, Action<Dictionary<string, string>> click)
    {
        (_label, _click, _cells, _state) = (label, click, Child("UIScroll"), Child("Prefix"));
        return this;
    }

    /// <param name="place">From 1; 0 for none.</param>
    public void Show(RankInfo ranking, Dictionary<string, string> values, int place)
    {
        sceneObject.SetActive(true);
        // Place 2 shows the part "2" alone; place 7 shows "4" with the number 7 in it; place 0
        // shows "5".
        for (var medal = 1; medal <= Medals; medal++)
            Show(medal.ToString(), place == medal);
        Write("4", place.ToString());
        Show("4", place > Medals);
        Show("5", place == 0);
        // Rows are used again and again, and AddLabel only appends, so the old cells must go
        // first.
        Clear();
        foreach (var column in ranking.TitleStrs)
            AddLabel(_label, _cells.transform, Describe(column, values));
        ShowVip(UtilTools.IntParse(values.GetValueOrDefault("player_vip_level")));
        if (values.TryGetValue("player_train_state_level", out var state))
            AssetManager.ShowTrainStateIcon(ref _stateIcon, _state.transform, UtilTools.IntParse(state));
        // The text is null when the ranking has no such column, and then the place for the icon is
        // hidden.
        _state.SetActive(state is not null);
        ShowFace(values);
        BindButton(Get<Button>(), values.ContainsKey("pet_id") ? null : () => _click(values), ButtonAniType.none); // pets have no menu
    }

    /// <summary>Gives back what it has from pools.</summary>
    public void Clear()
    {
        // Runs backwards, so that a label leaving its parent doesn't shift those still to be
        // visited.
        for (var i = _cells.transform.childCount - 1; i >= 0; i--)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RankLabel, _cells.transform.GetChild(i).sceneObject);
        AssetManager.Despawn(_stateIcon);
        // Forgotten after it is given back, so that the next ShowTrainStateIcon doesn't get an
        // icon this row no longer owns.
        _stateIcon = null;
    }

    protected override void OnLeave() => Clear();

    void ShowFace(Dictionary<string, string> values)
    {
        var face = Child<UIImage>("Face");
        // Switched both ways, as the same row may have held a player before and hold a pet now.
        face.sceneObject.SetActive(values.ContainsKey("player_sex"));
        if (values.TryGetValue("player_sex", out var sex))
            BindPhoto(face, values.GetValueOrDefault("player_name", ""), null, UtilTools.IntParse(values.GetValueOrDefault("player_career")), UtilTools.IntParse(sex));
    }

    /// <summary>The best three of a list are larger.</summary>
    internal void Stand(int place)
    {
        // Expects a place from 1, since 0 would count among the best. Both sizes are set each
        // time, because a row that held place 2 may be used for place 30 next.
        var isBest = place <= Medals;
        ((UIRect)transform).SetSize(1, isBest ? HeightOfBest : Height);
        foreach (var part in (string[])["1", "2", "3", "Face"])
            Child(part).transform.localScale = new(isBest ? FaceOfBest : 1);
    }

    void ShowVip(int level)
    {
        var badge = Child<UIImage>("Vip");
        badge.sceneObject.SetActive(level > 0);
        if (level > 0)
            BindIcon(badge, $"Icon_VIP_{level}");
    }

    /// <summary>
    /// The caller has to give the label back: the panel keeps its heads in titleLabelList, while a
    /// row finds its cells as children in Clear.
    /// </summary>
    internal static SceneObject AddLabel(SceneObject template, Transform parent, string text)
    {
        var label = PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RankLabel, template)!;
        label.Get<Text>()!.text = text;
        label.transform.AttachTo(parent);
        label.SetActive(true);
        return label;
    }

    internal static string Describe(string column, Dictionary<string, string> values)
    {
        // The running number 25 gives step (25 + 11) / 12 = 3 and star 1. For 24 the step is 35 /
        // 12 = 2 and the remainder 0, which stands for the full 12 stars.
        const int starsOfStep = 12;
        // A column that the row lacks reads as empty text and is shown as such, unless a case
        // below says otherwise.
        var value = values.GetValueOrDefault(column, "");
        var number = UtilTools.IntParse(value);
        // An empty pet name is replaced by the one that belongs to the pet's id. A herd time of
        // "125000" becomes 125 seconds before it is formatted; an empty one is shown as "0".
        return column switch
        {
            "player_career" => UtilsProp.GetJobName(number, 0),
            "player_nation" => CRoleObject.GetCampName(number),
            "pet_name" when value.Length == 0 => GetString(values.GetValueOrDefault("pet_id", ""), StringType.PetName),
            "herd_time" => value.Length == 0 ? "0" : UtilTools.ConvertSecsToMinute((int)((long.TryParse(value, out var milliseconds) ? milliseconds : 0) / 1000)),
            "ride_step" => Local("12", (number + starsOfStep - 1) / starsOfStep) +
                Local("49", number % starsOfStep is var star && star == 0 ? starsOfStep : star),
            _ => value,
        };
    }

    /// <summary>What the role would have in a column; nothing for what only the server knows.</summary>
    internal static string? OwnValue(CRoleObject role, string column) => column switch
    {
        "player_name" => role.Name,
        "player_career" => role.job.ToString(),
        "player_level" => role.mLevel.ToString(),
        "player_sex" => role.sex.ToString(),
        "player_nation" => role.Nation.ToString(),
        "player_vip_level" => role.vipLevel.ToString(),
        "player_fight_power" or "player_highest_fight_power" => role.power.ToString(),
        "player_highest_floor" => role.HighestFloor.ToString(),
        "player_train_state_level" => role.trainStateLevel.ToString(),
        "player_arena_sn" => (role.arenaScoreInfo?.CurScore ?? 0).ToString(),
        _ => null,
    };
}
