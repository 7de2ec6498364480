/*
 * Fills a plate by binding handlers to named properties of its entity, each of which redraws one
 * part. OnInit looks the parts up, OnOpen hides the optional ones and binds whatever suits the
 * kind of entity, and OnClose undoes it all. Title and training sign follow a shorter cycle:
 * OnHide gives them back and OnShow loads them again. The panel can also call some of the steps
 * itself, when something other than a property has changed.
 */
namespace Vela.Client;

/// <summary>
/// The plate of a player, or of whoever looks like one: with title, guild and marriage above the name, and signs of camps beside it. What
/// is loaded for it comes with each showing and goes with each hiding.
/// </summary>
public sealed partial class PlayerHeadInfoItem : HealthPlate
{
    /// <summary>
    /// The pairs bound for the present entity, so that OnClose unbinds exactly these. An empty list
    /// also tells OnShow that the entity has none of these signs.
    /// </summary>
    readonly List<(string Prop, BindPropManager.BindCallBackDelelage Handler)> _bound = [];

    SceneObject? _guildTitle, _marriedTitle, _firstFlag, _flagRed, _flagBlue;
    UIText? _guildText, _marriedText;
    HUDImage? _flagImg, _camp, _chaosCamp;
    TeamMemberRecord? _team;

    bool IsPlayer => _obj is CRoleObject or CPlayerObject;
    protected override float RoomBesideName => 70;

    protected override bool IsFoe(CGameObject o) => CampManager.IsFoe(Role, o);

    public override void OnInit()
    {
        base.OnInit();
        (_guildTitle, _marriedTitle, _firstFlag, _flagRed, _flagBlue) = (ChildIfAny("GuildTitle"), ChildIfAny("MarriedTitle"), ChildIfAny("FirstFlag"), ChildIfAny("FlagRed"), ChildIfAny("FlagBlue"));
        (_guildText, _marriedText) = (Child<UIText>("GuildText"), Child<UIText>("MarriedText"));
        foreach (var text in (ReadOnlySpan<UIText?>)[_guildText, _marriedText])
            if (text != null)
                text.richText = false; // players choose these names
        (_flagImg, _camp, _chaosCamp) = (Picture("FlagImg"), Picture("Img_camp"), Picture("Img_chaosCamp"));
        (titleObj, trainStateImg) = (ChildIfAny("Title"), ChildIfAny("TrainState"));
    }

    HUDImage? Picture(string name) => Child<HUDImage>(name);

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Plates are reused from a pool and may still show parts of their last entity, so this
        // comes before any handler can turn a part on.
        foreach (var row in new[] { _guildTitle, _marriedTitle, _firstFlag, _flagRed, _flagBlue, _camp.Alive()?.sceneObject, _chaosCamp.Alive()?.sceneObject, titleObj, trainStateImg })
            Show(row, false);
        // Only players, battle NPCs and worship NPCs get past here; for others _bound stays empty.
        if (!IsPlayer && !CNpcObject.bBattleNpc(_obj) && !CNpcObject.bWorshipNpc(_obj))
            return;
        Bind("GuildName", GuildChanged);
        Bind("MarryName", MarriedNameChanged);
        Bind("CantBeAttack", SideChanged, firstCall: false);
        Bind("CrimeState", SideChanged, firstCall: false);
        Bind("CurTitle", TitleChanged);
        Bind("PeerageLevel", TitleChanged);
        Bind("TrainStateLevel", TrainStateChange);
        if (IsPlayer)
        {
            Bind("FlagCamp", FlagChanged);
            Bind("ChaosBattleTeamNo", ChaosTeamNoChanged);
            Bind("Camp", CampChange);
        }
        // A rank that is missing or below 1 counts as 1, because the rank becomes part of a
        // sprite's name.
        if (CNpcObject.bWorshipNpc(_obj))
            ShowSpecFlag(true, Math.Max(ReadInt(_obj!.mDataObject, "RankValue"), 1));
        if (IsPlayer && CNpcObject.GetsAward(_obj!))
            ShowSpecFlag(true, 1);
        if (_obj is CPlayerObject && Role is { } role)
        {
            // The record is kept so that OnClose unregisters from the same one, whatever the role
            // holds by then.
            _team = role.teamMemberRecordData;
            _team.RegistMemberHeadNameChangeCallBack(OnTeamChange);
            _team.RegistTeamRecordClearCallBack(OnTeamChange);
        }
    }

    void Bind(string prop, BindPropManager.BindCallBackDelelage handler, bool firstCall = true)
    {
        _bound.Add((prop, handler));
        BindPropManager.BindProp(_obj, prop, handler, firstCall);
    }

    public override void OnShow()
    {
        base.OnShow();
        if (_bound.Count == 0)
            return;
        // OnHide gave both back, and no property need have changed since, so no handler would
        // bring them again.
        ShowRankAndTitle();
        TrainStateChange(_obj?.mDataObject);
    }

    public override void OnHide()
    {
        base.OnHide();
        TakeBackTitle();
        TakeBackTrainState();
    }

    public override void OnClose()
    {
        foreach (var (prop, handler) in _bound)
            BindPropManager.UnBindProp(_obj, prop, handler);
        _bound.Clear();
        _team?.UnMemberHeadNameChangeCallBack(OnTeamChange);
        _team?.UnRegistTeamRecordClearCallBack(OnTeamChange);
        _team = null;
        // The panel's RemoveInfo closes a plate without calling Hide first, so what OnHide gives
        // back is given back here as well.
        TakeBackTitle();
        TakeBackTrainState();
        base.OnClose();
    }

    static void Show(SceneObject? part, bool on)
    {
        // Parts that a prefab lacks are null and passed over, and one that is already as wanted is
        // not touched.
        if (part != null && part.activeSelf != on)
            part.SetActive(on);
    }

    static int ReadInt(IGameSceneObject? o, string name)
    {
        // The 0 remains when there is no object or the query writes nothing; the camp and flag
        // handlers take it as "none".
        var value = 0;
        o?.QueryPropInt(name, ref value);
        return value;
    }

    static string ReadWide(IGameSceneObject? o, string name)
    {
        var value = "";
        o?.QueryPropWideStr(name, ref value);
        return value;
    }

    /// <summary>A friend may be a foe from now on.</summary>
    void SideChanged(IGameSceneObject? o)
    {
        SetName();
        SetSlider();
    }

    /// <summary>Somebody joined the role's team or left it, or it is over.</summary>
    void OnTeamChange(Args? args)
    {
        // Arguments that start with a name concern that member's plate alone. Null, an empty list
        // or any other start redraws this plate whoever it belongs to.
        if (args is not [string name, ..] || name == _obj?.Name)
            SideChanged(null);
    }

    // Guild and marriage

    /// <summary>At home in the guild all have the same.</summary>
    void GuildChanged(IGameSceneObject? o)
    {
        if (_guildText != null)
            _guildText.text = ReadWide(o, "GuildName");
        Show(_guildTitle, _guildText.Alive() is { text.Length: > 0 } && !GameSceneManager.IsStationScene());
    }

    /// <summary>
    /// The guild row depends on the scene too, which the "GuildName" binding does not report, so
    /// the panel has it worked out again through this.
    /// </summary>
    public void SetBorderScore() => GuildChanged(_obj?.mDataObject);

    void MarriedNameChanged(IGameSceneObject? o)
    {
        var other = ReadWide(o, "MarryName");
        if (_marriedText != null)
            _marriedText.text = other.Length > 0 ? Local("MarriedTitle", other) : "";
        Show(_marriedTitle, other.Length > 0);
    }

    // Camps

    void FlagChanged(IGameSceneObject? o)
    {
        const int blue = 1, red = 2;
        var flag = ReadInt(o, "FlagCamp");
        // Each flag is set both ways: 2 turns red on and blue off, while 0 or any unknown number
        // turns both off.
        Show(_flagBlue, flag == blue);
        Show(_flagRed, flag == red);
    }

    void CampChange(IGameSceneObject? o)
    {
        // Outside this one battle the camp counts as 0 and the picture hides. Within it 1 picks
        // the first sprite and any other number but 0 the second.
        var camp = GameSceneManager.GetSceneMode() == SceneMode.CrossGenieBattle ? ReadInt(o, "Camp") : 0;
        ShowPicture(_camp, camp != 0, camp == 1 ? "righttab_battle_camp1" : "righttab_battle_camp2");
    }

    void ChaosTeamNoChanged(IGameSceneObject? o)
    {
        var (team, sign) = (GameSceneManager.GetSceneMode() == SceneMode.ChaosBattleScene ? ReadInt(o, "ChaosBattleTeamNo") : 0, "");
        FindChaosSign(team, ref sign);
        ShowPicture(_chaosCamp, team != 0, sign);
    }

    /// <summary>The picture of a team in the battle of chaos.</summary>
    static partial void FindChaosSign(int team, ref string sprite);

    static void ShowPicture(HUDImage? picture, bool on, string sprite)
    {
        if (picture == null)
            return;
        // The sprite changes only if the picture is to be seen and a name was found; otherwise the
        // present one stays.
        if (on && sprite.Length > 0)
            picture.spriteName = sprite;
        Show(picture.sceneObject, on);
    }

    /// <summary>The medal of the best.</summary>
    public void ShowSpecFlag(bool show, int rank)
    {
        // Hiding never reads the rank, so the panel can pass 0 for it. When showing, rank 3 gives
        // a name that ends in "_03".
        if (show && _flagImg != null)
        {
            _flagImg.spriteName = $"righttab_wangzhemobai_0{rank}";
            _flagImg.SetNativeSize();
        }
        Show(_firstFlag, show);
    }
}
