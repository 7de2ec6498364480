namespace Vela.Client;

/// <summary>A plate that follows an entity, shows its name, what it says, and marks of what it has for the role.</summary>
public partial class HeadInfoItem : SubItemLogic
{
    const float SamePlace = .001f, BehindCamera = 1000, AboveFeet = 2, NoName = 100, NameHeight = 25, RowWidth = 130, BubbleHeight = 34, BesideTalk = 28, BarWidth = 84, BarHeight = 10;

    protected CGameObject? _obj { get; private set; }
    public CGameObject? obj => _obj;

    UIText? name_text;
    UIRect? _rows;
    SceneObject? _talk, _question, _quiz, _bull, _petIsland;
    UIText? _talkText;
    Vector3 _shownFor, _shownFrom, _shownAlong;
    Vector2 _shownOn;
    /// <summary>To be placed even if nothing has moved.</summary>
    bool _isForce;

    /// <summary>Followed in place of the entity, at a distance.</summary>
    Transform? _followed;
    Vector3 _offset;
    /// <summary>A film moves it.</summary>
    bool _isOfFilm;
    CRoleObject? _heard;

    public override void OnInit()
    {
        base.OnInit();
        name_text = ChildIfAny<UIText>("NameText");
        _rows = sceneObject.GetInChildren<VerticalGroup>()?.transform as UIRect;
        _talkText = ChildIfAny<UIText>("TalkText");
        (_talk, _question, _quiz, _bull, _petIsland) = (ChildIfAny("Talk"), ChildIfAny("Question"), ChildIfAny("Quiz"), ChildIfAny("Bull"), ChildIfAny("PetIsland"));
    }

    /// <param name="args">
    /// False, whom it follows, which is an entity or any object, and the canvas; for somebody in a film true, the name, and the place of
    /// the head.
    /// </param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        (_obj, _followed, _offset, _isForce) = (null, null, default, true);
        IsAway = false;
        _isOfFilm = args is [true, ..];
        if (args is [true, string actor, Transform head, ..])
        {
            _followed = head;
            if (name_text != null)
                name_text.text = string.Format(GameConfigManager.GetStrVal("PlayerHeadText_2"), actor);
            return;
        }
        if (args is [_, CGameObject o, ..])
            _obj = o;
        else if (args is [_, SceneObject point, ..])
            ResetFollowType(point, TemplateUtilTools.ParseVector3(GameConfigManager.GetStrVal("PlayerHeadPanelOffset")).Y);
        ShowTalk(false, "");
        SetName();
        SetMarks(true);
    }

    public override void OnShow()
    {
        if (sceneObject.layer == GameLayer.Layer_OutUI)
            sceneObject.layer = GameLayer.Layer_HUD;
        Place = new(BehindCamera); // out of sight until the next frame places it
        Put();
        _isForce = true;
        SetMarks(true);
    }

    public override void OnHide()
    {
        base.OnHide();
        SetMarks(false);
    }

    public override void OnClose()
    {
        base.OnClose();
        ShowTalk(false, "");
        SetMarks(false);
        (_obj, _followed) = (null, null);
    }

    // Its place

    /// <summary>Follows this object for a while, so much above it.</summary>
    public void ResetFollowType(SceneObject? target, float offset)
    {
        if (target != null)
            (_followed, _offset, _isForce) = (target.transform, new(0, offset, 0), true);
    }

    /// <summary>Follows its entity again.</summary>
    public void ResetFollowType(CGameObject? target)
    {
        if (target is not null)
            (_obj, _followed, _isForce) = (target, null, true);
    }

    /// <summary>Each frame: to where its entity is on the screen.</summary>
    public virtual void UpdateUI(Camera mainCamera, Canvas canvas)
    {
        if (_isOfFilm)
            return;
        if (IsTalking && Clock.Time > _talkEnds)
            ShowTalk(false, "");
        if (_followed.Alive() is { } point)
            MoveTo(point.position + _offset, mainCamera, canvas);
        else if (_obj?.NamePlace is { } place)
            MoveTo(place, mainCamera, canvas);
        else if (_obj?.mVisualTrans.Alive() is { } feet)
            MoveTo(feet.position + new Vector3(0, AboveFeet, 0), mainCamera, canvas);
    }

    /// <summary>The same for a plate of a film, whose camera is another one.</summary>
    public void CGUpdateName(Camera mainCamera, Canvas canvas)
    {
        if (_followed.Alive() is { } head)
            MoveTo(head.position, mainCamera, canvas);
    }

    void MoveTo(Vector3 place, Camera mainCamera, Canvas canvas)
    {
        var (eye, size) = (mainCamera.transform, ((UIRect)canvas.transform).rect.Size);
        if (!_isForce && size == _shownOn && MathUtils.Equals(place, _shownFor, SamePlace) && MathUtils.Equals(eye.position, _shownFrom, SamePlace) && MathUtils.Equals(eye.forward, _shownAlong, SamePlace))
            return;
        (_isForce, _shownFor, _shownFrom, _shownAlong, _shownOn) = (false, place, eye.position, eye.forward, size);
        var at = GetPosOnCanvas(place, mainCamera, canvas);
        (Place, Depth) = (new(at.X, at.Y), Vector3.Distance(place, eye.position));
        Put();
    }

    float _talkEnds;

    /// <summary>Where it belongs on the canvas, and how far its entity is from the camera.</summary>
    internal Vector2 Place { get; private set; } = new(BehindCamera);
    internal float Depth { get; private set; }
    public bool IsAway { get; private set; }
    internal float Width { get; private set; }
    internal float Height { get; private set; }
    /// <summary>For the marks that some have there.</summary>
    protected virtual float RoomBesideName => 0;
    internal bool IsTalking => _talk.Alive() is { activeSelf: true };
    internal bool HasName => name_text.Alive()?.sceneObject.activeInHierarchy == true;

    internal const int Always = 3;
    /// <summary>The role itself, whom the player has locked and who speaks always show; then comes whom he looks for, then every name, and at last bare bars.</summary>
    internal int Weight { get; private set; }

    /// <summary>Once in a frame, as each plate is then held against many others.</summary>
    internal void Measure(CGameObject? locked)
    {
        var (hasName, isTalking) = (HasName, IsTalking);
        Weight = _obj is CRoleObject || isTalking || _obj is not null && _obj == locked ? Always : _question.Alive() is { activeSelf: true } ? 2 : hasName ? 1 : 0;
        Height = !hasName ? BarHeight : NameHeight + (_rows.Alive() is { } rows ? rows.rect.Height : 0) + (isTalking ? BubbleHeight : 0);
        Width = !hasName ? BarWidth
            : Math.Max(name_text!.rect.sizeDelta.X + RoomBesideName, isTalking ? (_talkText.Alive()?.preferredWidth ?? 0) + BesideTalk : Height > NameHeight ? RowWidth : 0);
    }

    internal void Arrange(bool isAway)
    {
        if (isAway == IsAway)
            return;
        IsAway = isAway;
        Put();
    }

    void Put() => ((UIRect)transform).anchoredPosition = IsAway ? new(BehindCamera) : Place;

    public static Vector3 GetCGameObjPosOnCanvas(Transform? point, Camera mainCamera, Canvas canvas, Vector3 offset) =>
        point == null ? Vector3.Zero : GetPosOnCanvas(point.position + offset, mainCamera, canvas);

    /// <summary>Where a place of the world lies on the canvas, in whole units; far outside when it is behind the camera, or beside its view, which may leave room there.</summary>
    static Vector3 GetPosOnCanvas(Vector3 world, Camera mainCamera, Canvas canvas)
    {
        if (mainCamera.WorldToViewport(world) is { Z: < 0 } or { X: < 0 or > 1 })
            return new(BehindCamera);
        var screen = mainCamera.WorldToScreen(world);
        ((UIRect)canvas.transform).ScreenToLocal(new(screen.X, screen.Y), canvas.worldCamera, out var at);
        return new(MathF.Round(at.X), MathF.Round(at.Y), 0);
    }

    // Its name

    public void SetName()
    {
        if (_obj is not { mDataObject: not null } o || Role is null || name_text.Alive() is not { } text)
            return;
        text.richText = o is CNpcObject { mNpcInfo.sScript: not ("PlayerNpc" or "WorshipNpc") }; // players choose their names
        text.text = PlateNames.Of(o);
        text.color = PlateNames.ColorOf(o);
        // What stands beside the name keeps to its ends.
        text.rect.sizeDelta = new(text.text.Length == 0 ? NoName : MathF.Ceiling(text.preferredWidth) + 1, NameHeight);
        ShowFlag(o);
    }

    /// <summary>How far the flag of a battle has come over.</summary>
    partial void ShowFlag(CGameObject o);

    public static Color GetNameColor(CGameObject? o) => PlateNames.ColorOf(o);

    public void ShowTalk(bool active, string text, float seconds = float.PositiveInfinity)
    {
        if (_talk == null)
            return;
        _talkEnds = Clock.Time + seconds;
        _talk.SetActive(active);
        if (!active)
            return;
        if (_talkText != null)
            _talkText.text = text;
        transform.SetAsLastSibling(); // no other name lies over it
    }

    // Its marks

    void SetMarks(bool show)
    {
        SetTaskFlag(show);
        SetQuizFlag();
        SetBullInfo();
        SetPetIslandInfo(show);
        Hear(show && _obj is CNpcObject { mNpcInfo.sScript: "FunctionNpc" } ? Role : null);
    }

    static void Switch(SceneObject? mark, bool on)
    {
        if (mark != null && mark.activeSelf != on)
            mark.SetActive(on);
    }

    /// <summary>The main task leads to it.</summary>
    public void SetTaskFlag(bool show)
    {
        var leads = show && _obj is CNpcObject npc && Role?.CheckIsMainTaskNpc(npc) == true;
        Switch(_question, leads);
        if (leads)
            transform.SetAsLastSibling();
    }

    /// <summary>It has an exam for the role.</summary>
    public void SetQuizFlag() => Switch(_quiz, _obj is CNpcObject npc && CNpcObject.bIsExamNpc(npc) && Role?.HasExamWith(npc) == true);

    /// <summary>It can be driven home.</summary>
    public void SetBullInfo() => Switch(_bull, _obj is CNpcObject { mNpcInfo.NpcType: 204 } && Role is not null);

    void SetPetIslandInfo(bool show)
    {
        Switch(_petIsland, false);
        if (_obj is not CNpcObject { mNpcInfo.sScript: "PetBabyNpc" })
            return;
        BindPropManager.UnBindProp(_obj, "MasterName", MasterChanged);
        if (show)
            BindPropManager.BindProp(_obj, "MasterName", MasterChanged, FirstCall: true);
    }

    /// <summary>The role's own is marked on the island of pets.</summary>
    void MasterChanged(IGameSceneObject? o)
    {
        var master = "";
        o?.QueryPropWideStr("MasterName", ref master);
        Switch(_petIsland, master.Length > 0 && master == Role?.Name);
    }

    /// <summary>The story goes on with somebody else.</summary>
    void OnMainTaskNpcChange() => SetTaskFlag(true);

    void Hear(CRoleObject? role)
    {
        if (_heard == role)
            return;
        if (_heard is { } before)
            before.OnMainTaskNpcChange -= OnMainTaskNpcChange;
        _heard = role;
        if (role is not null)
            role.OnMainTaskNpcChange += OnMainTaskNpcChange;
    }

    public virtual void SetHPActive(bool active) { }
    public virtual bool HasHP => false;
}
