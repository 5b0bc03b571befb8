/*
 * Gives the main quest one class per state, each knowing where the hero must go and what he does
 * there. Play is the automatic path: it reads the state's Goal, has MovePlayer bring the hero
 * there and calls Act once that returns true. SetDisplayPath draws the way from the same Goal, and
 * ArrivalMoveByTouchByManual serves a player who walks up by himself. The battle state does its
 * fighting from Update instead. Init must come first, since it fills the fields that the states
 * work with.
 */
namespace Mrvn;

// What the hero does in each state of the quest.
public partial class CsPlayThemeQuestMain
{
    /// <summary>Nothing to do. Base of the other states.</summary>
    class CsState
    {
        const float c_flExitRadius = 4;

        protected CsPlayThemeQuestMain m_itrTheme;
        protected CsMainQuestManager m_csMainQuestManager;
        protected CsMyPlayer m_csPlayer;

        protected CsMainQuest Quest => m_csMainQuestManager.MainQuest!;

        public virtual void Init(CsPlayThemeQuestMain itrTheme) => (m_itrTheme, m_csMainQuestManager, m_csPlayer) = (itrTheme, Manager, itrTheme.m_csPlayer!);
        public virtual void Uninit() { }
        public virtual void Update() { }
        public virtual void ArrivalMoveByTouchByManual(bool bMoveByTouchTarget) { }
        public virtual void OnEventChangeCartRiding() { }

        /// <summary>Goes to where the step is done, or does it there. In the player's hands the hero only shows the way.</summary>
        public void Play()
        {
            // The order matters: MovePlayer may set the hero walking, so it is asked only in
            // automatic mode and with a goal, and Act waits until it returns true.
            if (Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto && Goal is { } goal && MovePlayer(goal))
                Act();
        }

        public virtual void StateChangedToIdle() => Play();

        /// <summary>Where the step is done; null when there is none.</summary>
        protected virtual Goal? Goal => null;
        protected virtual void Act() { }

        /// <summary>
        /// Continent 0 counts as having arrived. The last argument is true only for real people;
        /// the destination of a cart has the Npc type too, but isn't a person.
        /// </summary>
        protected bool MovePlayer(Goal goal) => goal.ContinentId == 0
            || m_itrTheme.MovePlayer(m_itrTheme.OwnNationId, goal.ContinentId, goal.Position, goal.Range, goal.Type == EnWayPointType.Npc && goal.IsPerson);

        public void SetDisplayPath()
        {
            if (m_csPlayer == null || m_csPlayer.DisplayPath == null || Goal is not { ContinentId: not 0 } goal)
                return;
            // In another place the path leads to the point ChaseContinent returns, marked as a
            // plain move with a ring of 4. The goal's own type and radius appear only once the
            // hero is on its continent.
            var bHere = m_itrTheme.IsInPlace(m_itrTheme.OwnNationId, goal.ContinentId);
            var vtPos = bHere ? goal.Position : m_csPlayer.ChaseContinent(m_itrTheme.OwnNationId, goal.ContinentId);
            m_csPlayer.DisplayPath.SetPath(vtPos);
            m_csPlayer.SetWayPoint(vtPos, bHere ? goal.Type : EnWayPointType.Move, bHere ? goal.Radius : c_flExitRadius);
        }

        /// <summary>
        /// A missing NPC gives a goal with continent 0, not null. Play therefore goes straight on
        /// to Act, and SetDisplayPath draws nothing.
        /// </summary>
        protected static Goal To(CsNpcInfo? npc) => npc == null ? default
            : new(npc.ContinentId, npc.Position, npc.InteractionMaxRange, EnWayPointType.Npc, npc.InteractionMaxRange, IsPerson: true);

        /// <summary>
        /// flRange changes only the distance for acting; the ring keeps the quest's radius. With
        /// flRange 3 and a TargetRadius of 10, the hero acts from 3 inside a ring of 10.
        /// </summary>
        protected Goal ToTarget(EnWayPointType enType, float? flRange = null) =>
            new(Quest.TargetContinent?.ContinentId ?? 0, Quest.TargetPosition, flRange ?? Quest.TargetRadius, enType, Quest.TargetRadius);

        /// <summary>The player has walked up to this person by a tap.</summary>
        protected bool IsTapped(CsNpcInfo? npc) => npc != null && m_itrTheme.IsInOwnTerritory && m_csPlayer.Target is var target && target != null
            && target.Tag == "Npc" && Ingame.IngameManagement?.GetNpcId(target) == npc.NpcId && m_csPlayer.IsTargetInDistance(npc.Position, npc.InteractionMaxRange);
    }

    /// <param name="ContinentId">0 when the hero need not go anywhere.</param>
    /// <param name="Range">From here the hero can act.</param>
    /// <param name="Radius">Size of the ring on the ground.</param>
    readonly record struct Goal(int ContinentId, Vector3 Position, float Range, EnWayPointType Type, float Radius, bool IsPerson = false);

    sealed class CsStateAccept : CsState
    {
        protected override Goal? Goal => To(Quest.StartNpc);

        protected override void Act()
        {
            // A goal with continent 0 passes MovePlayer in any nation, so the territory is checked
            // again before talking.
            if (m_itrTheme.IsInOwnTerritory)
                Talk();
        }

        void Talk()
        {
            m_itrTheme.NpcDialog(Quest.StartNpc);
            m_csMainQuestManager.AcceptReadyOK();
        }

        public override void ArrivalMoveByTouchByManual(bool bMoveByTouchTarget)
        {
            if (!bMoveByTouchTarget)
                return;
            if (IsTapped(Quest.StartNpc))
                Talk();
            else if (Quest.StartNpc == null && IsTapped(Quest.CompletionNpc))
            {
                // A quest without a start NPC can be taken from its completion NPC, and then by
                // Accept rather than AcceptReadyOK.
                m_itrTheme.NpcDialog(Quest.CompletionNpc);
                m_csMainQuestManager.Accept();
            }
        }
    }

    abstract class CsStateExecute : CsState;

    sealed class CsStateExecuteMove : CsStateExecute
    {
        protected override Goal? Goal => ToTarget(EnWayPointType.Move);
        protected override void Act() => m_csPlayer.ChangeState(CsHero.EnState.Idle);
    }

    sealed class CsStateExecuteBattle : CsStateExecute
    {
        /// <summary>
        /// The monster's own area takes precedence over the quest's radius, both for arriving and
        /// for the fight.
        /// </summary>
        float Area => Quest.TargetMonster?.QuestAreaRadius ?? Quest.TargetRadius;

        protected override Goal? Goal => ToTarget(EnWayPointType.Battle, Area);
        protected override void Act() => m_csPlayer.ChangeState(CsHero.EnState.Idle);
        /// <summary>
        /// Update already drives this state, so becoming idle starts nothing here.
        /// </summary>
        public override void StateChangedToIdle() { }

        public override void Update()
        {
            // A hero already walking to a position is left alone, so the walk isn't ordered again
            // on each update. MovePlayer comes last because it may start one. Goal can't be null
            // here, as ToTarget returns a value; -1 is passed when the quest names no monster.
            if (Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto && m_csMainQuestManager.MainQuestState == EnMainQuestState.Accepted
                && m_csPlayer.State != CsHero.EnState.MoveToPos && MovePlayer(Goal!.Value))
                m_csPlayer.PlayBattle(Quest.TargetMonster?.MonsterId ?? -1, Quest.TargetPosition, Area, -1);
        }
    }

    sealed class CsStateExecuteInteraction : CsStateExecute
    {
        /// <summary>The thing itself if it is in view, else where the quest says that it is.</summary>
        protected override Goal? Goal
        {
            get
            {
                // Without an object, or with no range for it, ToTarget falls back to the quest's
                // radius. The object in view later replaces only the position; continent, range
                // and ring stay.
                var goal = ToTarget(EnWayPointType.Interaction, Quest.TargetContinentObject?.InteractionMaxRange);
                var thing = Quest.TargetContinentObject is { } target ? Ingame.IngameManagement?.GetInteractionObject(target.ObjectId) : null;
                return thing == null ? goal : goal with { Position = thing.Node.Position };
            }
        }

        protected override void Act() => m_csPlayer.ContinentObjectInteractionStart(Quest.TargetContinentObject?.ObjectId ?? -1);
    }

    sealed class CsStateExecuteDungeon : CsStateExecute
    {
        protected override Goal? Goal => To(Quest.StartNpc);

        protected override void Act()
        {
            if (!m_itrTheme.IsInOwnTerritory)
                return;
            // Only the automatic path asks this. A player who taps the NPC gets OfferReturn
            // directly.
            if (m_csMainQuestManager.ConsumeDungeonJustAccepted())
                CsMainQuestDungeonManager.Instance.ContinentExit();
            else
                OfferReturn();
        }

        void OfferReturn()
        {
            m_itrTheme.NpcDialog(Quest.StartNpc);
            CsMainQuestDungeonManager.Instance.OnEventContinentExitForMainQuestDungeonReEnter();
        }

        public override void ArrivalMoveByTouchByManual(bool bMoveByTouchTarget)
        {
            if (bMoveByTouchTarget && IsTapped(Quest.StartNpc))
                OfferReturn();
        }
    }

    sealed class CsStateExecuteCart : CsStateExecute
    {
        const float c_flCartRange = 1.5f;
        const float c_flCartRadius = 2;

        bool IsRiding => m_csPlayer.IsTransformationStateCart();

        /// <summary>
        /// The goal flips with riding: the quest's target while on the cart, otherwise the cart
        /// itself, wherever the manager last placed it.
        /// </summary>
        protected override Goal? Goal => IsRiding
            ? ToTarget(EnWayPointType.Npc)
            : new(m_csMainQuestManager.CartContinentId, m_csMainQuestManager.CartPosition, c_flCartRange, EnWayPointType.Interaction, c_flCartRadius);

        protected override void Act()
        {
            if (IsRiding)
                m_csPlayer.ChangeState(CsHero.EnState.Idle);
            else
                GetOn(Ingame.IngameManagement?.GetCsCartObject(m_csMainQuestManager.CartInstanceId));
        }

        void GetOn(CsCartObject? cart)
        {
            // The transformation is dropped even if no request follows, which happens when the
            // cart isn't in view or the hero is in battle mode.
            m_csPlayer.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
            if (cart != null && !m_csPlayer.BattleMode)
                CsCartManager.Instance.SendCartGetOn(cart.InstanceId);
        }

        public override void ArrivalMoveByTouchByManual(bool bMoveByTouchTarget)
        {
            if (!bMoveByTouchTarget || IsRiding || m_csPlayer.Target == null || m_csPlayer.Target.Tag != "Cart")
                return;
            var cart = Ingame.IngameManagement?.GetCsCartObject(m_csMainQuestManager.CartInstanceId);
            // A tap on some other cart ends here; only the quest's own may be boarded.
            if (cart == null || cart.Node != m_csPlayer.Target)
                return;
            m_csPlayer.LookAtPosition(cart.Node.Position);
            GetOn(cart);
        }

        /// <summary>
        /// Getting on or off changes Goal, so the path on display would otherwise still lead to the
        /// old place.
        /// </summary>
        public override void OnEventChangeCartRiding() => SetDisplayPath();
    }

    sealed class CsStateComplete : CsState
    {
        protected override Goal? Goal => To(Quest.CompletionNpc);

        /// <summary>
        /// The territory is checked here because continent 0 passes MovePlayer; the tap needs no
        /// such check, as IsTapped includes it.
        /// </summary>
        protected override void Act()
        {
            if (m_itrTheme.IsInOwnTerritory)
                Talk();
        }

        void Talk()
        {
            m_itrTheme.NpcDialog(Quest.CompletionNpc);
            m_csMainQuestManager.CompleteReadyOK();
        }

        public override void ArrivalMoveByTouchByManual(bool bMoveByTouchTarget)
        {
            if (bMoveByTouchTarget && IsTapped(Quest.CompletionNpc))
                Talk();
        }
    }
}
