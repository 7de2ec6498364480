/*
 * Runs the fighting buttons: which skill sits on which key, what a touch casts, which buttons are
 * locked, and how a new skill is presented. InitSlots comes first, since it fills skillSlotMap, in
 * which the other methods look up their button; a key without one is passed over. A touch goes
 * from the button to the key control, and an accepted attack puts the next blow on the attack key.
 * Learning and losing skills arrive through callbacks that UnLockSkills registers and UnInitSlots
 * removes. A new skill passes from UnLockSkillEffect through ShowNewSkill and a timer to
 * FlyToPlace.
 */
using Vela.Skill;

namespace Vela.Client;

public partial class PlayerMainPanel // the buttons that fight
{
    const float BanAfterCast = .5f, UnlockSeconds = 1, ReadSeconds = 6;
    const string NewSkillTimer = "NewSkill";

    readonly Dictionary<CustomKeyCode, SceneObject> skillSlotMap = [];
    string curAttackId = "";
    UIImage attackImg = null!, img_skillUnlockEffect = null!;

    static VirtualKeyControl Keys => Instance.Get<VirtualKeyControl>()!;
    static SkillDataView Learned => Instance.Get<SkillDataView>()!;

    void InitSlots()
    {
        skillSlotMap.Clear();
        // Walks the enum's values from Attack to Jade, so a button must be called Btn_ and the
        // key's name, such as Btn_Sprint. The map has to be full before the Init methods below,
        // which do nothing for a key that it lacks.
        for (var key = CustomKeyCode.Attack; key <= CustomKeyCode.Jade; key++)
            if (uiRightBottom.Get<SceneObject>("Btn_" + key) is { } slot)
                skillSlotMap[key] = slot;
        img_skillUnlockEffect = uiRightBottom.Get<UIImage>("img_skillUnlockEffect")!;
        attackImg = uiRightBottom.Get<UIImage>("AttackIcon")!;
        BindButton(uiRightBottom.Get<Button>("Btn_ChangeTarget"), SwitchLockTarget);
        InitAttackSlot();
        InitSkillSlot();
        InitJadeSkill();
        UnLockSkills();
    }

    void UnInitSlots()
    {
        EndAttackHint();
        // Emptied first, so that the condition of a waiting notice, which compares its skill with
        // this field, no longer holds.
        _newSkill = "";
        HideNewSkill();
        skillSlotMap.Clear();
        curAttackId = "";
        Keys.ClearDic();
        // The counterpart of what UnLockSkills appended; left in place, these would go on calling
        // a panel whose slots are gone.
        MessageHandler.OnSkillUnLock.RemoveCalls(UnLockSkillEffect);
        Learned.UnRegistSkillUnLockCallBack(UnLockSkillSlot);
        Learned.UnRegistSkillRemoveCallBack(LockSkillSlot);
    }

    // Which skill is where

    void InitAttackSlot()
    {
        // Job 2 gives commonbg_pugong02; without a role the picture of job 1 is taken.
        BindIcon(attackImg, $"commonbg_pugong0{Role?.job ?? 1}");
        ReplaceAttackSlot();
        BindSlotBtn(CustomKeyCode.Attack);
    }

    /// <summary>The next blow of a row of attacks.</summary>
    void ReplaceAttackSlot()
    {
        if (Role is not { } role)
            return;
        // Only the skill on the key changes. The touch handler stays as InitAttackSlot bound it,
        // because it passes the key on and not a skill.
        curAttackId = Instance.Get<DSkillControl>()!.GetAttackId(role);
        BindSlotVirtualKey(CustomKeyCode.Attack, curAttackId);
    }

    /// <summary>Fills the skill buttons in the order that the player chose, at first in that of the job.</summary>
    public void InitSkillSlot()
    {
        if (Role is not { } role)
            return;
        var order = SkillSlots.Read(role.mstrUid, role.job);
        // The distance from Skill1 is the index in the order: Skill1 reads entry 0, the next key
        // entry 1. Past the end of a short list the skill is empty, and the button is hidden and
        // left unbound.
        for (var key = CustomKeyCode.Skill1; key <= CustomKeyCode.Sprint; key++)
        {
            var skill = order.ElementAtOrDefault(key - CustomKeyCode.Skill1) ?? "";
            // What the job has no skill for isn't there.
            skillSlotMap.GetValueOrDefault(key)?.SetActive(skill.Length > 0);
            if (skill.Length > 0)
                ResetSkillSlot(key, skill);
        }
    }

    public void ResetSkillSlot(CustomKeyCode key, string skillId)
    {
        ReplaceSlot(key, skillId);
        BindSlotBtn(key);
    }

    void ReplaceSlot(CustomKeyCode key, string skillId)
    {
        BindSlotVirtualKey(key, skillId);
        BindSlotSprite(key, SkillMainData.GetTpl(skillId)?.sIcon ?? "");
    }

    void BindSlotVirtualKey(CustomKeyCode key, string skillId)
    {
        if (!skillSlotMap.TryGetValue(key, out var slot))
            return;
        Keys.OnKeyBinding(key, slot);
        Keys.OnKeyCodeBinding(key, new(skillId));
        // The aiming area follows the skill's own range. For a skill without data it keeps what
        // was set before.
        if (slot.Get<SkillArea>() is { } area && Instance.Get<DSkillControl>()!.GetSkillData(skillId) is { } data)
            area.InitSkillArea(data.searchRangeType, data.searchRangeRadius, data.searchRangeParams, key);
    }

    void BindSlotSprite(CustomKeyCode key, string sprite)
    {
        if (skillSlotMap.TryGetValue(key, out var slot))
            BindIcon(slot.FindChild<UIImage>("SkillIcon"), sprite);
    }

    /// <summary>Whoever has an active jade can use the job's skill for it, or where the job has none, the jade's own.</summary>
    public void InitJadeSkill()
    {
        if (Role is not { } role)
            return;
        var jade = UtilTools.IntParse(role.activeJadeID);
        var ofJob = TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(role.job)?.FirstOrDefault(static id => SkillMainData.GetTpl(id)?.KeyCode == (int)CustomKeyCode.Jade);
        // An ID without a jade template gives an empty skill, which hides the button. The same
        // happens when neither the job has a skill for the jade key nor the jade a list with an
        // entry.
        ResetJadeSkill(JadeMainData.GetTpl(jade) is null ? "" : ofJob ?? (JadeLevelData.GetJadeSkillList(jade) is [var own, ..] ? own.SkillID.ToString() : ""));
    }

    public void ResetJadeSkill(string skillId)
    {
        if (!skillSlotMap.TryGetValue(CustomKeyCode.Jade, out var slot))
            return;
        slot.SetActive(skillId.Length > 0);
        if (skillId.Length == 0)
            return;
        ResetSkillSlot(CustomKeyCode.Jade, skillId);
        // A skill learned before it came to this button sends no new event, so its lock is taken
        // off here.
        if (Learned.GetSkillById(skillId) is { } skill)
            UnLockSkillSlot([skill]);
    }

    // What a touch does

    void BindSlotBtn(CustomKeyCode key)
    {
        if (!skillSlotMap.TryGetValue(key, out var slot))
            return;
        // Sprinting takes no aim: a plain button casts it with zero position and direction. It
        // returns before the check for a SkillArea, which its button therefore doesn't need.
        if (key == CustomKeyCode.Sprint)
        {
            BindButton(slot.Get<Button>(), () => Keys.OnKeySkill(key, Vector3.Zero, Vector3.Zero), coolTime: NoRest);
            return;
        }
        if (slot.Get<SkillArea>() is not { } area)
            return;
        if (key == CustomKeyCode.Attack)
            area.SetUpAction((code, pos, dir) =>
            {
                EndAttackHint();
                // The next blow is put on the key only if this one was accepted; after a refusal
                // the same attack stays for the next touch.
                if (Keys.OnKeyAttack(code, pos, dir))
                    ReplaceAttackSlot();
            });
        else
            area.SetUpAction((code, pos, dir) =>
            {
                // Only a cast that was accepted bans the button for a moment; a refused one can be
                // tried again at once.
                if (Keys.OnKeySkill(code, pos, dir))
                    area.Ban(BanAfterCast);
            });
        area.SetAudoFindAction(Keys.AutoFindTarget);
    }

    /// <summary>The next enemy.</summary>
    void SwitchLockTarget() => Instance.Get<LockTargetControl>()!.SwitchLockTarget(Role, SkillTargetType.Enemy);

    // What the role has learned

    void UnLockSkills()
    {
        // What is learned already is unlocked by hand, each skill wrapped as the callback expects
        // its arguments. The callbacks registered below take care of later changes.
        foreach (var skill in Learned.skillInfoDic.Values)
            UnLockSkillSlot([skill]);
        MessageHandler.OnSkillUnLock.AppendCalls(UnLockSkillEffect);
        Learned.RegistSkillUnLockCallBack(UnLockSkillSlot);
        Learned.RegistSkillRemoveCallBack(LockSkillSlot);
    }

    void UnLockSkillSlot(Args? args)
    {
        if (args is not [SkillDataViewObjectItem skill, ..])
            return;
        var key = Keys.GetKeyCodeBySkillName(skill.skillID);
        Keys.UnLockSkillCode(key);
        // The key is unlocked in any case, but the lock on the button goes only for a skill that
        // has a template.
        if (SkillMainData.GetTpl(skill.skillID) is not null)
            ShowLock(key, false);
    }

    void LockSkillSlot(Args? args)
    {
        if (args is not [SkillDataViewObjectItem skill, ..])
            return;
        var key = Keys.GetKeyCodeBySkillName(skill.skillID);
        Keys.LockSkillCode(key);
        ShowLock(key, true);
    }

    void ShowLock(CustomKeyCode key, bool isLocked)
    {
        if (skillSlotMap.GetValueOrDefault(key).Alive() is not { } slot)
            return;
        slot.FindChild("Lock")?.SetActive(isLocked);
        // The stick is blocked along with the picture, so a locked button is more than a drawing.
        if (slot.Get<SkillJoystick>() is { } stick)
            stick.canUse = !isLocked;
    }

    /// <summary>
    /// The skill being presented or waiting for it, empty if there is none. Setting another ID
    /// makes the condition of the earlier notice false.
    /// </summary>
    string _newSkill = "";

    /// <summary>The player reads what a new skill does, or will.</summary>
    internal static bool HasNewSkill => Notices.Has(nameof(UnLockSkillEffect));

    /// <summary>Whoever has used it needn't be told of it.</summary>
    internal void EndNewSkill(string id)
    {
        if (_newSkill != id)
            return;
        _newSkill = "";
        HideNewSkill();
    }

    /// <summary>The player reads what a new skill does; then its icon flies to its place.</summary>
    void UnLockSkillEffect(Args? args)
    {
        if (args is not [string id, ..] || SkillMainData.GetTpl(id) is null || !skillSlotMap.GetValueOrDefault(Keys.GetKeyCodeBySkillName(id)).IsAlive())
            return;
        _newSkill = id; // of several the last one is presented
        var (card, isSeen, left, since) = (uiCenter.Get<UICommonBind>("NewSkill")!, false, ReadSeconds, 0d);
        // The notice holds while this skill is still the latest and its card exists. Once the card
        // has been seen it must also stay active, so FlyToPlace ends the notice by hiding it.
        Notices.ShowPart(NoticeKind.ToUse, () => _newSkill == id && card.IsAlive() && (!isSeen || card.sceneObject.activeSelf), seen =>
        {
            // Only time on screen counts. Of 6 seconds, 2 are read before the card is hidden,
            // which leaves 4 for the next showing; after 5.5 seconds the remaining half is raised
            // to 1.
            if (isSeen)
                left -= (float)(Clock.RealTime - since);
            (isSeen, since) = (seen, Clock.RealTime);
            if (seen)
                ShowNewSkill(id, Math.Max(left, 1)); // what was read before a fight needn't be read again
            else
                HideNewSkill();
        });
    }

    /// <summary>
    /// Ends either stage, the reading or the flight. The timer has to go too, or FlyToPlace would
    /// still launch the icon after the card was taken away.
    /// </summary>
    void HideNewSkill()
    {
        TimerManager.Destroy(NewSkillTimer);
        uiCenter.Show("NewSkill", false);
        Tween.KillAll(img_skillUnlockEffect.transform);
        img_skillUnlockEffect.sceneObject.SetActive(false);
    }

    void ShowNewSkill(string id, float seconds)
    {
        var row = SkillMainData.GetTpl(id)!;
        var (icon, card) = (img_skillUnlockEffect, uiCenter.Get<UICommonBind>("NewSkill")!);
        card.Write("Name", GetString(id, StringType.SkillName));
        card.Write("Does", GetString(id, StringType.SkillDecs));
        card.sceneObject.SetActive(true);
        BindIcon(icon, row.sIcon);
        // A flight still under way would pull the icon off the card again, so it is stopped before
        // the icon is placed.
        Tween.KillAll(icon.transform);
        icon.transform.position = card.Get<UIRect>("Icon")!.middle;
        icon.sceneObject.SetActive(true);
        TimerManager.AddDelayTimer(NewSkillTimer, seconds, _ => FlyToPlace(id));
    }

    void FlyToPlace(string id)
    {
        var (icon, key) = (img_skillUnlockEffect, Keys.GetKeyCodeBySkillName(id));
        uiCenter.Show("NewSkill", false);
        // The button is looked up only now, so a skill moved to another key during the reading
        // flies to the right one. The lock is taken off on arrival; if the button is gone, the
        // icon just disappears.
        if (skillSlotMap.GetValueOrDefault(key).Alive() is { rect: { } slot })
            icon.transform.MoveTo(slot.middle, UnlockSeconds).OnEnd(() =>
            {
                icon.sceneObject.SetActive(false);
                ShowLock(key, false);
            });
        else
            icon.sceneObject.SetActive(false);
    }
}
