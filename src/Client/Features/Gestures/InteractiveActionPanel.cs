/*
 * Lists the gestures as pooled items and performs the tapped one as a skill. OnOpen fills the list
 * from Sorted and takes joystick control from the role; Frame hides the panel when the player
 * wants to move or the role has been replaced; OnLeave returns the items to the pool and control
 * to the role. A tap runs Use, which asks WhyNot for an obstacle, casts the skill and, with the
 * toggle on, puts a sign over the role's head. The toggle is kept in Preferences under the role's
 * name.
 */
using Vela.Skill;

namespace Vela.Client;

/// <summary>The gestures of the role, those first that it knows. While they show, the role stands still for them; whoever wants to go on closes them.</summary>
public sealed class InteractiveActionPanel : SubPanelLogic
{
    const string Pool = PoolManagerUtils.PoolKey.Prefab_InteractiveAction;
    /// <summary>A sign over the head of who makes a gesture.</summary>
    const int HeadSign = 16901;

    readonly record struct InteractiveAction(string actionId, bool locked, ActionAnimationTpl actionData);

    UIScroll sr = null!;
    SceneObject actionItem = null!;
    UIToggle headToggle = null!;
    readonly List<SceneObject> instanceActionItemInsList = [];
    CRoleObject? _still;

    static string HeadSignKey => Role?.Name + "ShowHeadInteractiveIcon";
    static void Hint(string key) => SystemText.ShowNoneSystemText(key, 2);

    public override void OnInit()
    {
        (sr, actionItem, headToggle) = (ChildAt<UIScroll>("Scroll View"), ChildAt("action"), ChildAt<UIToggle>("NeverNotify"));
        BindButton(ChildAt<Button>("Action"), Hide);
        actionItem.SetActive(false);
        headToggle.isOn = true;
    }

    public override void OnOpen(Args? args)
    {
        headToggle.isOn = Preferences.GetInt(HeadSignKey) == 1;
        BindUIToggle(headToggle, static on => Preferences.SetInt(HeadSignKey, on ? 1 : 0));
        // Items left from an earlier opening go back to the pool first, or the gestures would be
        // listed twice.
        GiveBack();
        foreach (var action in Sorted())
            Add(action);
        // Remembered so that Frame can tell when Role has become another object.
        _still = Role;
        if (_still is not null)
            _still.JoyControl = false;
    }

    protected override void Frame()
    {
        if (IsOpened && (_still != Role || RoleControl.Wish != Vector2.Zero)) // after a journey it is another one
            Hide();
    }

    /// <summary>The latest that the role has learned comes first, what it hasn't comes last.</summary>
    static IEnumerable<InteractiveAction> Sorted()
    {
        var learned = Instance.Get<SkillDataView>()!;
        // Both passes below walk these rows, so the array keeps it to one skill lookup per row.
        var actions = (TemplateManager.GetTemplateData<ActionAnimationData>()?.GetAll() ?? [])
            .Select(row => new InteractiveAction(row.actionName, learned.GetSkillById(row.actionName) is null, row)).ToArray();
        // Only the learned ones are turned round, by row order and not by time of learning: rows
        // A, B, C, D with B and D locked come out as C, A, B, D.
        return actions.Where(static action => !action.locked).Reverse().Concat(actions.Where(static action => action.locked));
    }

    void Add(InteractiveAction action)
    {
        if (PoolManagerUtils.PopPrefab(Pool, actionItem) is not { } item)
            return;
        item.transform.AttachTo(sr.content!);
        // An item from the pool may already have a place among its siblings; moving it to the end
        // keeps the order of Sorted.
        item.transform.SetAsLastSibling();
        item.SetActive(true);
        instanceActionItemInsList.Add(item);
        item.FindChild<Text>("Text")!.text = Local(action.actionData.uiname);
        BindIcon(item.FindChild<UIImage>("Icon"), action.actionData.icon);
        item.FindChild("Locked")!.SetActive(action.locked);
        BindButton(item.Get<Button>(), () => Use(action));
    }

    /// <summary>
    /// WhyNot comes before the cast so that the player reads the particular reason, and its first
    /// match wins: a locked gesture during a fight is reported as locked. A cast that is refused
    /// all the same gives the general hint, and the sign appears only after a cast that worked.
    /// </summary>
    void Use(InteractiveAction action)
    {
        if (Role is not { } role)
            return;
        if (!action.locked && headToggle.isOn)
            Preferences.SetInt(HeadSignKey, 1);
        if (WhyNot(role, action) is { } reason)
            Hint(reason);
        else if (!Instance.Get<DSkillControl>()!.CastSkill(action.actionId, Vector3.Zero, role.Forward))
            Hint("CantInteractiveNow"); // high in the air, or stunned
        else if (headToggle.isOn)
            Instance.Get<DEffectControl>()!.CreateEffect(HeadSign, role.mFBX, role.Position, hasWeight: true, null, role);
    }

    /// <summary>The text that says why the role can't make a gesture now; none when it can.</summary>
    static string? WhyNot(CRoleObject role, InteractiveAction action) => role switch
    {
        _ when action.locked => $"CantInteractiveUnLocked_{action.actionId}",
        { fightState: >= 1 } => "CantInteractiveInFight",
        { IsOnMount: true } => "CantInteractiveInMount",
        { bKidnap: true } => "SpecialStateCantInteractive",
        _ when Instance.Get<DSkillControl>()!.GetSkillCD(action.actionId) > 0 => "CantInteractiveInCD",
        { IsAutoMove: true } => "CantInteractivInFindRoad",
        _ => null,
    };

    /// <summary>
    /// Clearing the list makes a second call harmless: no item is pushed to the pool twice.
    /// </summary>
    void GiveBack()
    {
        foreach (var item in instanceActionItemInsList)
            PoolManagerUtils.PushPrefab(Pool, item);
        instanceActionItemInsList.Clear();
    }

    public override void OnClose()
    {
        base.OnClose();
        AssetManager.ClearPool(Pool);
    }

    protected override void OnLeave()
    {
        GiveBack();
        if (Role is { } role)
            role.JoyControl = true;
    }
}
